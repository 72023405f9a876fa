/*
 * Shows a dialog with the quick fights left and the price of the next, and requests the fight when
 * the player accepts. It keeps no numbers of its own: count, cost and holdings are read from the
 * dungeon's data and from Game at each redraw. A click reads the cost again, so fight() decides by
 * the holdings of that moment.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/ListFilling.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/tool/ToolCom.h"

using engine::get;
using engine::Widget;

namespace {

/// Offers a quick fight: how many are left today, and what the next one costs.
class FightTips : public UIer {
 public:
  FightTips() : UIer("FightTips", Game->dungeonCom) {
    setViewType(ViewType::partScr);
    loadFullCsb("ui/dungeon/fightTips.csb");
    bindWidgetList(*root_, {
                               {"panMain/panCost", panCost_},
                               {"panMain/panCost/lvCost", lvCost_},
                               {"panMain/cost", cost_},
                               {"panMain/btnFight", {this, [this] { fight(); }}},
                           });
    // The cost shows what the player holds, so it also follows changes of items; the count doesn't
    // depend on them.
    redrawOn({
        {{GlobalEvent::on_dungeon_data_update}, [this] { showCount(); }},
        {{GlobalEvent::on_dungeon_data_update, GlobalEvent::ON_TOOL_UPDATE}, [this] { showCost(); }},
    });
  }

 private:
  void showCount() {
    const DungeonDB& db = Game->dungeonCom->getDB();
    write(*root_, {{"panMain/txtCount", engine::formatText("%d/%d", db.getQFTimes(), db.getQuickTimes())}});
    // fight() tests only the cost, so the count is enforced here, by the state of the button.
    changeEnabled(get<Widget>(*root_, "panMain/btnFight"), db.getQFTimes() > 0);
  }

  /// The first fight of a day costs nothing.
  void showCost() {
    const auto& cost = Game->dungeonCom->getDB().getQuickFightCost();
    // One positive amount is enough to show the panel; an empty list or amounts that are all zero
    // hide it.
    panCost_->setVisible(std::ranges::any_of(cost, [](const Triple& each) { return each.amount > 0; }));
    updateItems(*lvCost_, cost,
                {this, [](Widget& item, const Triple& each, std::size_t) { showEach(item, each); }}, cost_);
  }

  static void showEach(Widget& item, const Triple& cost) {
    const std::int64_t held = Game->getNum(cost.type, cost.id);
    fitIconSize(get<engine::ImageView>(item, "img"), Game->attrCom->getIcon(cost));
    auto& label = get<engine::Text>(item, "txt");
    // What is held comes first and isn't capped: 12 held at a cost of 5 reads "12/5".
    label.setString(engine::formatText("%d/%d", held, static_cast<std::int64_t>(cost.amount)));
    setTextColor(label, colorOfEnough(Game->checkEnough(cost)));
  }

  void fight() {
    // Stops at the first item that is short and offers ways to gain just that one. The dialog
    // stays open, so the player can come back to it.
    for (const Triple& each : Game->dungeonCom->getDB().getQuickFightCost()) {
      if (!Game->checkEnough(each)) {
        Game->toolCom->openGainWayUI(each);
        return;
      }
    }
    // The request after this goes through Game and reads no member, so it doesn't depend on the
    // closed dialog.
    destroy();
    Game->dungeonCom->reqQuickFight();
  }

  std::shared_ptr<Widget> panCost_;
  std::shared_ptr<engine::ListView> lvCost_;
  std::shared_ptr<Widget> cost_;
};

}  // namespace

static const ScreenEntry fightTipsEntry("ui.dungeon.FightTips", "FightTips",
                                        [] { Game->dungeonCom->openQuickFightView(); });

void DungeonCom::openQuickFightView() { std::make_shared<FightTips>()->addToScene(); }
