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
    bindWidgetList(*_root, {
                               {"panMain/panCost", _panCost},
                               {"panMain/panCost/lvCost", _lvCost},
                               {"panMain/cost", _cost},
                               {"panMain/btnFight", {this, [this] { fight(); }}},
                           });
    const DungeonDB& db = Game->dungeonCom->getDB();
    write(*_root, {{"panMain/txtCount", engine::formatText("%d/%d", db.getQFTimes(), db.getQuickTimes())}});
    changeEnabled(get<Widget>(*_root, "panMain/btnFight"), db.getQFTimes() > 0);
    redrawOn({{{GlobalEvent::ON_TOOL_UPDATE}, [this] { showCost(); }}});
  }

 private:
  /// The first fight of a day costs nothing.
  void showCost() {
    const auto& cost = Game->dungeonCom->getDB().getQuickFightCost();
    _panCost->setVisible(std::ranges::any_of(cost, [](const Triple& each) { return each.amount > 0; }));
    updateItems(*_lvCost, cost,
                {this, [](Widget& item, const Triple& each, std::size_t) { showEach(item, each); }}, _cost);
  }

  static void showEach(Widget& item, const Triple& cost) {
    const std::int64_t held = Game->getNum(cost.type, cost.id);
    fitIconSize(get<engine::ImageView>(item, "img"), Game->attrCom->getIcon(cost));
    auto& label = get<engine::Text>(item, "txt");
    label.setString(engine::formatText("%d/%d", held, static_cast<std::int64_t>(cost.amount)));
    setTextColor(label, colorOfEnough(Game->checkEnough(cost)));
  }

  void fight() {
    for (const Triple& each : Game->dungeonCom->getDB().getQuickFightCost()) {
      if (!Game->checkEnough(each)) {
        Game->toolCom->openGainWayUI(each);
        return;
      }
    }
    destroy();
    Game->dungeonCom->reqQuickFight();
  }

  std::shared_ptr<Widget> _panCost;
  std::shared_ptr<engine::ListView> _lvCost;
  std::shared_ptr<Widget> _cost;
};

}  // namespace

static const ScreenEntry screenEntry("ui.dungeon.FightTips", "FightTips",
                                     [] { Game->dungeonCom->openQuickFightView(); });

void DungeonCom::openQuickFightView() { std::make_shared<FightTips>()->addToScene(); }
