/*
 * Runs the login screen up to the start of the connection. chooseRoad() decides between an
 * automatic login, the account dialog and the platform's sign-in; connect() then swaps the choices
 * for the progress bar, or brings them back if the login can't start. Twice a second watch() polls
 * the login and the server list, so that the screen keeps up with both. The LoginCom methods at
 * the end look the open screen up by name and pass on how the login goes.
 */
#include <memory>

#include "BuildSettings.h"
#include "ClientVersion.h"
#include "GameClass.h"
#include "data/ChannelInfo.h"
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "data/ServerListConfig.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Panel.h"
#include "framework/Texts.h"
#include "lib/NetCom.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SvrState.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/login/ServerLook.h"
#include "ui/login/ServerPicker.h"
#include "util/MakerApi.h"
#include "util/common_util/Sound.h"

namespace {

/// The login screen: who signs in, on which server, and how far the way into the game has come.
class LoginFront : public UIer {
 public:
  LoginFront();
  /// Signs in by itself where it was asked to, or else finds out who the player is.
  void chooseRoad();

  /// The player can go on from here, be it after a failure.
  void showBtnLogin();
  /// Its progress takes the place of all choices while the login is under way.
  void showProgress(bool shown);
  /// The panel on which a tap begins the login anew.
  void setTouchView(bool shown);

 protected:
  void refresh() override;

 private:
  void showServerPanel();
  void showCurrentServer();
  void askForAccount();
  void logIn();
  void connect();
  void restartLogin();
  void watch(double dt);
  void fetchServers();

  std::shared_ptr<engine::Panel> panChoices_;
  std::shared_ptr<engine::Panel> panServer_;
  std::shared_ptr<engine::Widget> btnLogin_;
  std::shared_ptr<engine::Widget> btnNotice_;
  std::shared_ptr<engine::Widget> btnAccount_;
  std::shared_ptr<engine::Panel> panRestart_;
  std::shared_ptr<engine::Panel> panProgress_;
  std::shared_ptr<engine::LoadingBar> barProgress_;
  std::shared_ptr<engine::Panel> panWait_;
  std::unique_ptr<ServerPicker> picker_;
  double sinceFetch_ = 0;
};

LoginFront::LoginFront() : UIer("LoginFront", Game->loginCom) {
  loadFullCsb("ui/login/loginFront.csb");
  bindWidgetList(*root_,
                 {
                     {"Panel_button", panChoices_},
                     {"Panel_button/Panel_server", panServer_, {this, [this] { picker_->open(); }}},
                     {"Panel_button/btnLogin", btnLogin_, {this, [this] { logIn(); }}},
                     {"Panel_button/btnNotice", btnNotice_, {this, [] { Game->loginCom->openNoticeView(); }}},
                     {"Panel_button/btnAccount", btnAccount_, {this, [this] { askForAccount(); }}},
                     {"pan_touchshowlogin", panRestart_, {this, [this] { restartLogin(); }}},
                     {"panPb", panProgress_},
                     {"panPb/lb", barProgress_},
                     {"Panel_waitSvrList", panWait_},
                 });
  // The tap handler bound above reads picker_ when it runs, so it may be created after the
  // binding. It must exist before watch(0) below, which can reach picker_->highlight() through
  // showCurrentServer().
  picker_ = std::make_unique<ServerPicker>(*root_, engine::Callback(this, [this] { showCurrentServer(); }));
  write(*root_,
        {{"Panel_top/txtVersion", stringCfgCom.content("login_cur_version") + "：" + gClientVersion}});
  engine::get<engine::Widget>(*root_, "Panel_buttom/pan_zhuzuo").setVisible(g_channelInfo.isCopyright == 1);

  common_util::playSoundByConfig("LOGO");
  engine::events().listen(GlobalEvent::ON_GAME_CLOSE_TIPS_SHOW,
                          {this, [](const engine::Value&) { Game->loginCom->closeNoticeView(); }}, *this);
  schedule({this, [this](double dt) { watch(dt); }}, 0.5);
  // A first pass at once fills in the current server and the waiting panel, which would otherwise
  // lag until the first tick.
  watch(0);
}

void LoginFront::chooseRoad() {
  LoginCom& login = *Game->loginCom;
  // The flag is cleared even when no account is known, so one request leads to one automatic login
  // at most, and a later return to this screen asks again.
  const bool isAutomatic = std::exchange(Build.AUTO_LOGIN, false) && !Game->loginDB->getAccount().empty();
  if (isAutomatic) {
    fetchServers();  // the player's own may have moved
    connect();
  } else if (login.isShowInputView()) {
    askForAccount();
  } else {
    showServerPanel();
    // `login` names the object behind Game->loginCom, not a local, so the capture by reference
    // doesn't dangle once this method has returned.
    doSthDelay({this, [&login] { login.onSDKLogin(); }}, 0.1);
  }
}

/// The answer to a login that still comes would carry him off while he types.
void LoginFront::askForAccount() {
  netCom->cleanLibNetWork(true);
  Game->loginCom->showInputView({this, [this] { showBtnLogin(); }});
}

// --- what shows ---

void LoginFront::showServerPanel() {
  // The login button is left as it is, because chooseRoad() shows this panel while the sign-in is
  // still to come; showBtnLogin() adds the button.
  panServer_->setVisible(true);
  btnNotice_->setVisible(!Game->loginDB->isVerifying());
  btnAccount_->setVisible(Game->loginCom->isShowInputView());
}

void LoginFront::showBtnLogin() {
  showServerPanel();
  btnLogin_->setVisible(true);
  showProgress(false);
}

void LoginFront::showProgress(bool shown) {
  panProgress_->setVisible(shown);
  panChoices_->setVisible(!shown);
  // The picker's panel lies outside panChoices_, so hiding the choices alone would leave an open
  // list beside the progress bar.
  if (shown) picker_->close();
}

void LoginFront::setTouchView(bool shown) { panRestart_->setVisible(shown); }

void LoginFront::refresh() {
  const LoginCom& login = *Game->loginCom;
  // The steps become floats before they are divided, since whole numbers would give 0 until the
  // last step; step 3 of 12 gives 25 percent.
  barProgress_->setPercent(100.0F * static_cast<float>(login.getCurStep()) /
                           static_cast<float>(login.getTotalStep()));
}

void LoginFront::showCurrentServer() {
  const GameServer* const server = ServerListConfig.find(Game->loginCom->getCurSvrIndexOrInit());
  // Before the list has arrived there may be no server to find; the panel then keeps what it
  // shows, and the next tick tries again.
  if (!server) return;
  showServer(*panServer_, *server, server->status, "txtStatus");
  picker_->highlight();
}

void LoginFront::watch(double dt) {
  constexpr double kFetchPause = 20;
  // The restart panel goes away by polling, so it can still be there for about half a second after
  // a successful login; restartLogin() allows for that.
  if (Game->loginCom->isLogined()) setTouchView(false);
  panWait_->setVisible(ServerListConfig.size() == 0);
  sinceFetch_ += dt;
  // With ticks of exactly 0.5 the sum is 20 at the 40th, which isn't above the limit, so the fetch
  // comes at the 41st.
  if (sinceFetch_ > kFetchPause) {
    fetchServers();
  }
  showCurrentServer();
}

void LoginFront::fetchServers() {
  // Reset before the network check: without a network the next try waits for the full pause
  // instead of coming with each tick. A fetch from chooseRoad() also puts off the next one.
  sinceFetch_ = 0;
  if (Game->loginCom->checkNetWork()) platform_util::getSvrList();
}

// --- what the player does ---

void LoginFront::logIn() {
  // This check belongs to the button; the automatic login in chooseRoad() goes straight to
  // connect().
  if (Game->loginCom->getCurSvrState() == SvrState::SVR_MAINTAIN) {
    Game->loginCom->openMaintainNoticeView();
    Game->tipMsg(stringCfgCom.content("svr_state_maintain"), 2);
  } else {
    connect();
  }
}

void LoginFront::connect() {
  // The result tells whether the login is under way. On false the choices and the button return,
  // so that the player can try again.
  if (Game->loginCom->loginToServer()) {
    showProgress(true);
  } else {
    showBtnLogin();
  }
}

void LoginFront::restartLogin() {
  // A tap may still land here between the success and the tick that hides the panel, and it must
  // not log the player out again.
  if (Game->loginCom->isLogined()) return;
  // Further taps are held off for a moment, so that a double tap doesn't reopen the scene twice.
  engine::touches().blockFor(1);
  Game->loginCom->onLogout();
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
}

}  // namespace

static const ScreenEntry loginFrontEntry("ui.login.LoginFront", "LoginFront",
                                         [] { std::make_shared<LoginFront>()->addToScene(); });

void LoginCom::openLoginFront() {
  const auto screen = std::make_shared<LoginFront>();
  // The screen joins the scene before chooseRoad(), which may start a login at once, while the
  // calls below can reach the screen only by looking it up.
  screen->addToScene();
  screen->chooseRoad();
}

void LoginCom::showBtnLogin() {
  // Stopped whether or not the screen is open; without a screen the rest of the call does nothing.
  patience_.stop();
  if (auto* const screen = getView<LoginFront>("LoginFront")) screen->showBtnLogin();
}

void LoginCom::showProgress() {
  if (auto* const screen = getView<LoginFront>("LoginFront")) screen->showProgress(true);
}

void LoginCom::setTouchView(bool shown) {
  if (auto* const screen = getView<LoginFront>("LoginFront")) screen->setTouchView(shown);
}
