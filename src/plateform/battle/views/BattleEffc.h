#pragma once

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleUtil.h"

class BattleView;

/// Moves the HP bars of both sides frame by frame: the front one at once, the one behind it after a while.
class BattleEffc : public engine::Object {
 public:
  explicit BattleEffc(BattleView& view) : view_(view) {}

  /// How many frames the next move takes.
  void setBatSpeed(double speed);
  void playHPBackEffc(SideEnum::Type side, double from, double to);

 private:
  BattleView& view_;
};
