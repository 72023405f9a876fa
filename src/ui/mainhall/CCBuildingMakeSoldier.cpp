/*
 * Lets the player choose how many soldiers to make, limited by the room left in the city. The
 * slider hands its number to setCount, which stores it in count_ and redraws the cost, the
 * soldiers and the button. countAffordable and showCost both take their prices from costOf. make()
 * checks the cost before the request goes to city(), and the screen closes when the reply arrives
 * in notify.
 */
#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/SlgSoldierConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/mainhall/BuildingScreen.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/Chatter.h"

using engine::get;
using engine::Widget;

namespace {

/// Makes soldiers, as many as the city has room for.
class CCBuildingMakeSoldier : public BuildingScreen {
 public:
  CCBuildingMakeSoldier();

 private:
  void notify(const engine::Value& command, const engine::Value& data) override;
  int countAffordable(int most) const;
  std::vector<Triple> costOf(int count) const;
  void setCount(int count);
  void showCost();
  void showSoldiers();
  void make();

  int count_ = 0;
  std::shared_ptr<Widget> btnMake_;
  std::shared_ptr<engine::ListView> panCost_;
  std::shared_ptr<Widget> cost_;
};

CCBuildingMakeSoldier::CCBuildingMakeSoldier()
    : BuildingScreen("CCBuildingMakeSoldier", E_BUILDING::TARNPOMELI, Game->ccBuildingCom) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/mainhall/CCBuildingMakeSoldier.csb");
  bindWidgetList(*root_,
                 {
                     {"panMain/btnMake", btnMake_, {this, [this] { make(); }}},
                     {"panMain/btnRule", {this, [] { city().openFuBingTips(city().getSoldierGrade()); }}},
                     {"panMain/panCost", panCost_},
                     {"panMain/cost", cost_},
                 });
  get<Widget>(*root_, "panMain/bubble").attach<Chatter>("slg_zhaobing_maopao");
  write(*root_, {{"panMain/txtHeld", stringCfgCom.contentfmt("slg_soldiers_held", city().getSoldierNum(),
                                                             city().getSoldierMaxNum())},
                 {"panMain/txtGrade", stringCfgCom.contentfmt("common_lv3", city().getSoldierGrade())}});
  // If the city holds more than its limit the difference is negative and becomes 0: 1000 allowed
  // and 1200 held leave no room.
  const auto room =
      std::max(engine::Value(city().getSoldierMaxNum() - city().getSoldierNum()).toInt<int>(), 0);
  // Starts at what can be paid for but reaches up to the room, so more than that can be chosen;
  // make() checks the cost. It comes after the binding because setCount uses the bound widgets.
  Game->componentRender->renderSlider(get<Widget>(*root_, "panMain/slider"),
                                      {.nNum = countAffordable(room), .minNum = 0, .maxNum = room},
                                      {this, [this](int count) { setCount(count); }});
  // A change of resources redraws the cost; the chosen count and the range stay.
  redrawOn({{{GlobalEvent::ON_RESOURCES_UPDATE}, [this] { showCost(); }}});
}

void CCBuildingMakeSoldier::notify(const engine::Value& command, const engine::Value& data) {
  UIer::notify(command, data);
  if (command == engine::Value(Cmd::make_soldiers)) destroy();
}

int CCBuildingMakeSoldier::countAffordable(int most) const {
  double count = most;
  // costOf(1) is the price of one soldier, and the scarcest resource decides. With room for 500,
  // prices of 20 and 5, and 3000 and 1000 held, 150 and 200 can be paid for, so the result is 150.
  for (const Triple& cost : costOf(1)) {
    // A resource that costs nothing sets no limit, and a division by 0 is avoided.
    if (cost.amount <= 0) continue;
    count = std::min(count, std::floor(static_cast<double>(Game->getNum(cost.type, cost.id)) / cost.amount));
  }
  return static_cast<int>(std::max(count, 0.0));
}

std::vector<Triple> CCBuildingMakeSoldier::costOf(int count) const {
  // A copy, so that the multiplication below leaves the table alone.
  std::vector<Triple> cost = SlgSoldierConfig.need_reource(city().getSoldierGrade());
  for (Triple& each : cost) each.amount *= count;
  return cost;
}

void CCBuildingMakeSoldier::setCount(int count) {
  count_ = count;
  changeEnabled(*btnMake_, count > 0);
  showCost();
  showSoldiers();
}

void CCBuildingMakeSoldier::showCost() { showRewards(*panCost_, *cost_, costOf(count_), ItemTap::getWay); }

/// A few stand for many.
void CCBuildingMakeSoldier::showSoldiers() {
  constexpr int kSmallBand = 1000;
  constexpr int kLargeBand = 2000;
  std::size_t shown = 12;
  // Each test overrides the one before, so the order from large to small matters: 1500 turns 12
  // into 8 and keeps it, 500 goes on to 4, and 0 ends at 0.
  if (count_ < kLargeBand) shown = 8;
  if (count_ < kSmallBand) shown = 4;
  if (count_ <= 0) shown = 0;
  const auto places = engine::family<Widget>(*root_, "panMain/panSoldiers/place");
  const std::string stance = getActionNameByType(SLG_SOLDIER_ATCION::Idle, city().getSoldierGrade());
  // Goes through all places, not just the filled ones, so that figures disappear when the count
  // falls.
  for (std::size_t i = 0; i < places.size(); ++i) {
    showEffect(*places[i], "slgSolider_idle1", i < shown, {.ani = stance});
  }
}

void CCBuildingMakeSoldier::make() {
  // The count is copied, so that the number sent is the one whose cost was checked.
  Game->checkEnoughAndTips(costOf(count_), {&city(), [count = count_] { city().reqMakeSoldier(count); }});
}

}  // namespace

static const ScreenEntry ccBuildingMakeSoldierEntry("ui.mainhall.CCBuildingMakeSoldier",
                                                    "CCBuildingMakeSoldier",
                                                    [] { Game->ccBuildingCom->openMakeSoldierPanel(); });

void CCBuildingCom::openMakeSoldierPanel() { std::make_shared<CCBuildingMakeSoldier>()->addToScene(); }
