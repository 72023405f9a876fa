#pragma once

#include <memory>

#include "ui/common/UIer.h"

namespace engine {
class LoadingBar;
class Panel;
}  // namespace engine

class ServerPicker;

/// The login screen: who signs in, on which server, and how far the way into the game has come.
class LoginFront : public UIer {
 public:
  LoginFront();
  ~LoginFront() override;
  /// Signs in by itself where it was asked to, or else finds out who the player is.
  void chooseRoad();

  /// The player can go on from here, be it after a failure.
  void showBtnLogin();
  /// The panel on which a tap begins the login anew.
  void setTouchView(bool shown);

 protected:
  void refresh() override;

 private:
  void showServerPanel();
  /// Its progress takes the place of all choices while the login is under way.
  void showProgress(bool shown);
  void showCurrentServer();
  void askForAccount();
  void logIn();
  void connect();
  void restartLogin();
  void watch(double dt);

  std::shared_ptr<engine::Panel> _panChoices;
  std::shared_ptr<engine::Panel> _panServer;
  std::shared_ptr<engine::Widget> _btnLogin;
  std::shared_ptr<engine::Widget> _btnNotice;
  std::shared_ptr<engine::Widget> _btnAccount;
  std::shared_ptr<engine::Panel> _panRestart;
  std::shared_ptr<engine::Panel> _panProgress;
  std::shared_ptr<engine::LoadingBar> _barProgress;
  std::shared_ptr<engine::Panel> _panWait;
  std::unique_ptr<ServerPicker> picker_;
  double sinceFetch_ = 0;
};
