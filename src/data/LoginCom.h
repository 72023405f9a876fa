#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

enum class LoginState { LoginNull = 0, LoginingSdk = 1, Logined = 2, Logout = 3 };

/// The login flow.
class LoginCom : public Module {
 public:
  void openLoginFront() { NOT_BUILT(); }
  void setLoginState(LoginState /*state*/) { NOT_BUILT(); }
  /// Asks for all that the stores hold, in steps.
  void reqDataSeries() { NOT_BUILT(); }
  /// Logs out and returns to the login scene.
  void doChangeToLoginScence() { NOT_BUILT(); }
  void closeNoticeView() { NOT_BUILT(); }
  /// The login screen shows its login button again.
  void showBtnLogin() { NOT_BUILT(); }
  /// The chosen server's id, or nothing.
  engine::Value getCurSvrId() const { NOT_BUILT({}); }
};
