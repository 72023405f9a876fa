#pragma once

#include <string>

#include "ui/common/UIer.h"

namespace engine {
class TextField;
}

/// Asks who signs in, where the publisher's service doesn't: on the desktop and in internal test builds. Only
/// its own buttons close it, and only once there is an account.
class InputView : public UIer {
 public:
  InputView();
  /// Runs once the dialog has closed with an account.
  void setCallback(engine::Callback done) { done_ = std::move(done); }
  void addToScene(int z = UIZorder::Dialog) { UIer::addToScene(z); }
  bool isPopUp() const override { return false; }

 private:
  void confirm();

  std::shared_ptr<engine::TextField> _account;
  std::shared_ptr<engine::TextField> _channel;
  engine::Callback done_;
};
