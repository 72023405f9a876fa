#pragma once

#include "ui/common/TipPlate.h"
#include "ui/common/TipStack.h"

/// One of several tips that stand on each other.
class MsgTip : public TipPlate {
 public:
  MsgTip(TipStack& stack, const TipMessage& message);
  float getHeight() const;

 private:
  void onEnter() override;
  void onExit() override;

  engine::Weak<TipStack> stack_;
  engine::Callback callback_;
};
