#include "ui/login/InputView.h"

#include "BuildSettings.h"
#include "GameClass.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/TextField.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "util/PhoneCall.h"

static const ScreenEntry entry("ui.login.InputView", "InputView", [] { Game->loginCom->showInputView(); });

InputView::InputView() : UIer("InputView", Game->loginCom) {
  loadCsb("ui/common/inputPan.csb");
  const engine::Callback onConfirm(this, [this] { confirm(); });
  bindWidgetList(*_root, {
                             {"panel/pan1/tf", _account},
                             {"panel/pan2/tf", _channel},
                             {"panel/btn", onConfirm},
                             {"panel/btnClose", onConfirm},
                         });
  setViewType(ViewType::modal);
  _account->setString(Game->localDB->getStringForKey("acnt"));
}

void InputView::confirm() {
  const std::string account = _account->getString();
  if (account.empty()) {
    Game->tipMsg(stringCfgCom.content("login_account_hint"));
    return;
  }
  const std::string channel = _channel->getString();
  Game->loginDB->setAccount(account);
  Game->loginDB->setPlatformChannelId(!channel.empty() ? channel
                                      : isPhone()      ? "0"
                                                       : DebugCfg.Windows_ChannelId);
  Game->localDB->setStringForKey("acnt", account);
  destroy(done_);
}
