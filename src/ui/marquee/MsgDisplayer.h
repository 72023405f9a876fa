#pragma once

#include "ui/common/UIer.h"

/// The bar through which announcements run. It goes when there are no more.
class MsgDisplayer : public UIer {
 public:
  MsgDisplayer();

  /// Starts the next message, unless one is running.
  void showMsg();

 private:
  /// Fades the bar in or out, whatever it was doing.
  void fade(int opacity, double seconds, const engine::Callback& done = {});

  std::shared_ptr<engine::Widget> panel_;
  std::shared_ptr<engine::Widget> msgPan_;
  bool isLeaving_ = false;
};
