/*
 * Puts up a tip that must be answered: the first button runs the caller's retry, the second exits
 * the game.
 */
#include "ui/common/RetryTip.h"

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "ui/common/ComTipUI.h"

void askRetry(const engine::Callback& retry) {
  showConfirmTip({.sTip = stringCfgCom.content("entry_upd_fail"),
                  .sBtnName1 = stringCfgCom.content("entry_upd_retry"),
                  .sBtnName2 = stringCfgCom.content("exit"),
                  .fCallBack1 = retry,
                  .fCallBack2 = {Game, [] { Game->exitGame(true); }},
                  .mustAnswer = true});
}
