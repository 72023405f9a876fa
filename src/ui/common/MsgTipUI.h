#pragma once

#include <string>

#include "ui/common/UIer.h"

/// A single tip that unfolds, holds and folds up. A newer one takes its place.
class MsgTipUI : public UIer {
 public:
  /// Both functions are called once the tip has folded up: before it closes, and afterwards.
  static void showMsg(const std::string& text, double hold = 0.6, const engine::Callback& onClose = {},
                      const engine::Callback& afterClose = {});
  explicit MsgTipUI(const std::string& text);
};
