#include <string>

#include "BuildSettings.h"
#include "GameClass.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/TextField.h"
#include "lib/ConnectHandler.h"
#include "types/CommType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "util/PhoneCall.h"

namespace {

/// Asks who signs in, where the publisher's service doesn't: on the desktop and in internal test builds. Only
/// its own buttons close it, and only once there is an account.
class InputView : public UIer {
 public:
  /// `done` runs once the dialog has closed with an account.
  explicit InputView(engine::Callback done);
  bool isPopUp() const override { return false; }

 private:
  void confirm();

  std::shared_ptr<engine::TextField> account_;
  std::shared_ptr<engine::TextField> channel_;
  engine::Callback done_;
};

InputView::InputView(engine::Callback done) : UIer("InputView", Game->loginCom), done_(std::move(done)) {
  loadCsb("ui/common/inputPan.csb");
  const engine::Callback onConfirm(this, [this] { confirm(); });
  bindWidgetList(*root_, {
                             {"panel/pan1/tf", account_},
                             {"panel/pan2/tf", channel_},
                             {"panel/btn", onConfirm},
                             {"panel/btnClose", onConfirm},
                         });
  setViewType(ViewType::modal);
  account_->setString(Game->localDB->getStringForKey("acnt"));
}

void InputView::confirm() {
  const std::string account = account_->getString();
  if (account.empty()) {
    Game->tipMsg(stringCfgCom.content("login_account_hint"));
    return;
  }
  const std::string channel = channel_->getString();
  Game->loginDB->setAccount(account);
  Game->loginDB->setPlatformChannelId(!channel.empty() ? channel
                                      : isPhone()      ? "0"
                                                       : DebugCfg.Windows_ChannelId);
  Game->localDB->setStringForKey("acnt", account);
  if (Game->getScenceIdx() != SCENCE_ID::LOGIN || !Game->connectHandler->isWanted()) return destroy(done_);
  // The login that is under way is somebody else's.
  Game->loginCom->onLogout();
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
}

}  // namespace

static const ScreenEntry inputViewEntry("ui.login.InputView", "InputView",
                                        [] { Game->loginCom->showInputView(); });

bool LoginCom::isShowInputView() const { return Game->loginDB->isForDevelopers(); }

void LoginCom::showInputView(engine::Callback done) {
  std::make_shared<InputView>(std::move(done))->addToScene(UIZorder::Dialog);
}
