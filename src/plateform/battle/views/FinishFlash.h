#pragma once

#include "engine/core/Handler.h"

class BattleView;

/// The last blow of a battle: time slows down, the screen flashes, and the loser falls.
class FinishFlash : public engine::Object {
 public:
  explicit FinishFlash(BattleView& view) : view_(view) {}
  /// Only the first call counts.
  void preFinish();

 private:
  BattleView& view_;
  bool hasBegun_ = false;
};
