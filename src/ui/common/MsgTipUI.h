#pragma once

#include "ui/common/TipPlate.h"

/// A single tip that unfolds, holds and folds up. A newer one takes its place.
class MsgTipUI : public TipPlate {
 public:
  /// Both functions are called once the tip has folded up: before it closes, and afterwards.
  static void showMsg(const std::string& text, double hold = 0.6, const engine::Callback& onClose = {},
                      const engine::Callback& afterClose = {});
  explicit MsgTipUI(const std::string& text) : TipPlate("MsgTipUI", text) {}
};
