/*
 * Empties the queues of gains and starts a flight for each amount that has somewhere to go.
 * flySoon gathers what arrives close together into one round, and fly then takes both the city's
 * resources and the silver. playAddResAnimation draws from the same queue of resources, so
 * whichever runs first leaves nothing for the other.
 */
#include "ui/hud/HudGains.h"

#include <array>

#include "GameClass.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"
#include "ui/common/GainFlight.h"
#include "ui/common/UIManager.h"
#include "ui/hud/HudTopBar.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/role/CurrencyDB.h"
#include "util/common_util/Nodes.h"

using engine::Vec2;

namespace {

/// Where the home view shows what gives the resource.
Vec2 findSource(HomeView& home, int resource) {
  // Resources count from 1, so resource 1 finds the first building here; the order has to follow
  // theirs.
  static constexpr std::array kSources{E_BUILDING::XIANQUAN, E_BUILDING::GUSHU, E_BUILDING::XIANCAO,
                                       E_BUILDING::ZIKUANG};
  const CCBuilding* building = home.getBuilding(kSources[static_cast<std::size_t>(resource - 1)]);
  return building ? common_util::worldMiddleOf(building->getContener()) : display().center();
}

}  // namespace

void HudGains::flySoon() {
  constexpr double kShortly = 0.1;
  if (check_.isRunning()) return;
  const auto flyUnlessCovered = [this] {
    // Asked when the time is up, not at the call. Under a pop-up the queues stay untouched for the
    // next flySoon.
    if (!Game->uiManager->isHasPopUi()) fly();
  };
  check_ = layer_.doSthDelay({this, flyUnlessCovered}, kShortly);
}

void HudGains::fly() const {
  auto* const home = Game->uiManager->getLayer<HomeView>("HomeView");
  const bool isOverMap = Game->uiManager->isOpen("CCslgMapUI");
  for (const auto& [resource, amount] : Game->ccBuildingCom->getAnmResQueue()) {
    engine::Widget* const target = bar_.getPlace({E_ROLE_ATTR_TYPE::RESOURCE, resource});
    // Past this line the home view is there whenever the map isn't open, so findSource below never
    // gets a null one.
    if (amount <= 0 || !target || (!home && !isOverMap)) continue;
    flyGain(layer_, *target,
            {.amount = amount,
             .start = isOverMap ? display().center() : findSource(*home, resource),
             .isFromBuilding = true});
  }
  // Entries passed over above go too, so they don't fly at some later time.
  Game->ccBuildingCom->resetAnmResQueue();

  const std::int64_t silver = Game->currencyDB->getCurrencyQueue();
  engine::Widget* const purse = bar_.getPlace({E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER});
  if (silver > 0 && purse && (home || isOverMap)) {
    flyGain(layer_, *purse, {.amount = silver, .start = display().center()});
  }
  Game->currencyDB->clearCurrencyQueue();
}

void HudGains::playAddResAnimation(engine::Node& layer, Vec2 start,
                                   const std::vector<engine::Widget*>& targets) const {
  for (const auto& [resource, amount] : Game->ccBuildingCom->getAnmResQueue()) {
    // Resource 3 goes to targets[2]. A resource of 0 would wrap round to a huge index and fail the
    // test of size below.
    const auto place = static_cast<std::size_t>(resource - 1);
    if (amount > 0 && place < targets.size() && targets[place]) {
      flyGain(layer, *targets[place], {.amount = amount, .start = start});
    }
  }
  Game->ccBuildingCom->resetAnmResQueue();
}
