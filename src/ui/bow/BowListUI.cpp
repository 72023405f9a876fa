/*
 * Shows one card for each arena, with what waits in it, and opens the arena whose card is tapped.
 * The table kWays ties a card to its system, its count and its way in, and both the constructor
 * and showWays walk cards and table by the same index. Everything that changes on a card is
 * written by showWays, which the listed commands and events run again. On closing, the HUD is
 * notified after the base class has finished its own destroy.
 */
#include <algorithm>
#include <cstdint>
#include <functional>

#include "GameClass.h"
#include "data/GameSystemCom.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Badge.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/common/Clicks.h"
#include "ui/common/Pointer.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/lingshan/LingShanCom.h"

using engine::get;
using engine::Widget;

namespace {

/// An arena, in the order of the cards.
struct Way {
  E_SYSTEM_TYPE::Type system;
  std::function<std::int64_t()> waiting;
  std::function<void()> open;
};

// Row i belongs to the i-th card, so a change of order here needs the same change in the layout.
// The lambdas look Game up only when they run, so building the table at program start doesn't
// touch it.
const Way kWays[] = {
    {E_SYSTEM_TYPE::BOW_SS, [] { return BowDB::getBowSsRedNum(); }, [] { Game->bowCom->openBowSsUI(); }},
    {E_SYSTEM_TYPE::BOW, [] { return BowDB::getBowRedNum(); }, [] { Game->bowCom->openBowUI(); }},
    {E_SYSTEM_TYPE::LING_SHAN, [] { return Game->lingshanCom->GetRedNum(); },
     [] { Game->lingshanCom->openLingShanUI(); }},
};

/// The ways to all arenas. A closed one says what it waits for.
class BowListUI : public UIer {
 public:
  explicit BowListUI(int pointedAt);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showWays();

  std::size_t pointedAt_;  // from 1; 0 for none
};

BowListUI::BowListUI(int pointedAt)
    : UIer("BowListUI", Game->bowCom), pointedAt_(static_cast<std::size_t>(pointedAt)) {
  loadFullCsb("ui/bow/bowListUI.csb");
  const auto cards = engine::family<Widget>(*root_, "panMain/card");
  // Stops at the shorter of the two, so a layout with fewer cards than kWays, or more, is never
  // indexed out of range.
  for (std::size_t i = 0; i < std::min(cards.size(), std::size(kWays)); ++i) {
    const auto enter = [this, i] {
      // The pointer has done its work once any card is tapped, and showWays takes it away before
      // the arena opens.
      pointedAt_ = 0;
      showWays();
      kWays[i].open();
    };
    bindClickFunc(*cards[i], {this, enter});
  }
  redrawOn({{{Cmd::update_player_attr, Cmd::save_lineup, Cmd::lineup, Cmd::lingshan_info, "bow_ss_ui_close",
              GlobalEvent::ON_SYSTEM_OPEN},
             [this] { showWays(); }}});
}

void BowListUI::showWays() {
  const auto cards = engine::family<Widget>(*root_, "panMain/card");
  for (std::size_t i = 0; i < std::min(cards.size(), std::size(kWays)); ++i) {
    Widget& card = *cards[i];
    const int system = kWays[i].system;
    const bool isOpen = Game->gameSystemCom->checkSystemOpen(system);
    get<Widget>(card, "imgRole").setVisible(isOpen);
    get<Widget>(card, "lock").setVisible(!isOpen);
    write(card, {{"lock/txt",
                  Game->gameSystemCom->getSystemOpenConditionStr(GameSystemCom::getFirstId(system), true)}});
    // A closed arena is not asked for its count, which leaves its badge at 0.
    const std::int64_t waiting = isOpen ? kWays[i].waiting() : 0;
    showBadge(get<Widget>(card, "panRed"), waiting);
    // Those who defend him there could be more, as the city's building has told him.
    const bool isArena = system != E_SYSTEM_TYPE::LING_SHAN;
    // The dot gives way to the badge: it shows only while nothing is waiting, and never for
    // LING_SHAN.
    get<Widget>(card, "dot").setVisible(waiting == 0 && isArena && BowDB::checkDeployTotalRed(system));
    // With pointedAt_ 2 the card at index 1 is marked; 0 matches none, since i + 1 starts at 1.
    showPointer(get<Widget>(card, "panGuide"), pointedAt_ == i + 1);
  }
}

/// What waits in the arenas may have changed.
void BowListUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  engine::events().dispatch(GlobalEvent::NOTIFY_HUD, "bow");
}

}  // namespace

static const ScreenEntry bowListUIEntry("ui.bow.BowListUI", "BowListUI",
                                        [] { Game->bowCom->openBowListUI(); });

void BowCom::openBowListUI(int entry) {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::BOW_LIST)) return;
  std::make_shared<BowListUI>(entry)->addToScene();
}
