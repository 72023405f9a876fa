#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "plateform/battle/models/BattleCom.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"

namespace {

/// How a battle has ended: what was won and learnt, or how to get stronger.
class BattleResultUI : public UIer {
 public:
  BattleResultUI();
};

BattleResultUI::BattleResultUI() : UIer("BattleResultUI") {
  loadFullCsb("ui/battle/battle_result.csb");
  const bool isWon = Game->battleCom->getBattleDB().getReport().isWon;
  engine::get<engine::Widget>(*_root, "Panel_ui/Panel_win").setVisible(isWon);
  engine::get<engine::Widget>(*_root, "Panel_ui/Panel_failed").setVisible(!isWon);
  bindWidgetList(*_root, {
                             {"Panel_ui/btn_replay", {this, [] { Game->battleCom->doRePlay(); }}},
                             {"Panel_ui/btn_close", {this, [] { Game->battleCom->exitBat(); }}},
                         });
}

}  // namespace

static const ScreenEntry screenEntry("plateform.battle.views.BattleResultUI", "BattleResultUI",
                                     [] { std::make_shared<BattleResultUI>()->addToScene(); });

void BattleCom::openBattleResult() { Game->addLayer(std::make_shared<BattleResultUI>()); }
