#pragma once

#include <memory>
#include <string>

#include "data/BaseCom.h"
#include "util/PlatformUtil.h"

class LoginSeries;
struct GameServer;

/// Of the account. How things stand with the game server is a `ConnectState`.
enum class LoginState { LoginNull = 0, LoginingSdk = 1, Logined = 2, Logout = 3 };

/// The way from the login scene to the main scene, and back.
class LoginCom : public BaseCom {
 public:
  LoginCom();
  ~LoginCom() override;
  void clear() override;
  void onDisconnected() override;

  void setLoginState(LoginState state) { state_ = state; }
  LoginState getLoginState() const { return state_; }
  /// An account is signed in: at the publisher's service, or at the game server.
  bool isLogined() const { return state_ == LoginState::Logined; }

  // --- the login screen ---
  void openLoginFront();
  /// The login screen shows its login button again.
  void showBtnLogin();
  /// It shows how far the way into the game has come instead.
  void showProgress();
  /// Shows or hides the panel on which a tap begins the login anew.
  void setTouchView(bool shown);
  /// Whether the player types his account, instead of signing in at the publisher's service.
  bool isShowInputView() const;
  /// Asks for the account; `done` runs once there is one.
  void showInputView(engine::Callback done = {});
  /// Notices show as web pages, and not in store-review mode.
  void openNoticeView();
  void closeNoticeView();
  UIer* getNoticeView() const;
  void openMaintainNoticeView();

  // --- the chosen server, a position in the server list ---
  /// The newest server until the player has chosen one that is there; 0 while there is no list.
  int getCurSvrIndexOrInit();
  void chooseSvr(int position);
  std::string getCurSvrName();
  /// Nothing without a list.
  engine::Value getCurSvrId();
  /// A `SvrState`.
  int getCurSvrState();
  std::string getCurSvrMsgUrl();

  // --- signing in at the publisher's service ---
  void onSDKLogin();
  using SdkDone = engine::Handler<void(const std::string& result)>;
  /// The service has answered with this JSON text; `done` gets "login" or "error".
  void onOpenSDKLogin(SDK_AGENT_CFG agent, const std::string& reply, const SdkDone& done = {});
  /// The service has signed the player out, be it because this client has asked for it.
  void onSDKLogout();
  void onSDKRealNameCallback(const engine::Value& reply);
  void onSDKPhoneBindCallback(const engine::Value& reply);

  // --- from the login button to the main scene ---
  /// Connects to the chosen server, which logs in. False when that can't begin; a toast tells why.
  bool loginToServer();
  /// False, with a toast, while the device is offline.
  bool checkNetWork() const;
  /// The server has let the player in, or has answered: the next answer must come in time. Otherwise the way
  /// begins anew, unless the player is asked something.
  void waitForServer();
  /// The login is unanswered. The player may try again; the answer may still come, and leads on then.
  void onNoAnswer();
  /// Asks for all that the stores hold, in steps.
  void reqDataSeries();
  int getCurStep() const { return step_; }
  int getTotalStep() const;
  bool getAllDataLoaded() const { return isAllDataLoaded_; }
  /// Opens the next scene as soon as it is known who the player is.
  void onAllDataLoad();

  // --- and back ---
  /// Forgets the player and drops the connection. Without `tellSdk` the publisher's service isn't asked.
  void onLogout(const engine::Callback& done = {}, bool tellSdk = true);
  /// Logs out and returns to the login scene, in a moment.
  void doChangeToLoginScence(bool tellSdk = true);

 private:
  const GameServer* currentServer();
  void onBackground();
  void onForeground();
  void onKicked(const engine::Value& reason);
  void onProgress();
  /// The server stays silent in the middle of it.
  void onSeriesStuck();
  void openNextScene();
  void returnToLogin(bool tellSdk);

  LoginState state_ = LoginState::LoginNull;
  std::unique_ptr<LoginSeries> series_;  // all that leads on belongs to it
  int step_ = 0;                         // since the last logout, over all series
  bool isAllDataLoaded_ = false;
  engine::Timer patience_;
  engine::Timer return_;
};
