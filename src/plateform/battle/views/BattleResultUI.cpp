#include "plateform/battle/views/BattleResultUI.h"

#include "GameClass.h"
#include "plateform/battle/models/BattleCom.h"
#include "ui/common/WidgetList.h"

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
