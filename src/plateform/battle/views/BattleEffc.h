#pragma once

#include <array>

#include "engine/core/Handler.h"
#include "plateform/battle/models/BattleUtil.h"

class BattleView;

/// Moves the HP bars of both sides frame by frame: the front one at once, the one behind it after a while, so
/// that a loss stays visible for a moment.
class BattleEffc : public engine::Object {
 public:
  explicit BattleEffc(BattleView& view);

  /// How many frames the next move takes.
  void setBatSpeed(double speed) { speed_ = speed; }
  /// Percent, up or down.
  void playHPBackEffc(SideEnum::Type side, double from, double to);

 private:
  struct Move {
    double now = 0;
    double end = 0;
    bool isOver() const { return now == end; }
    void advance(double step);
  };
  struct Bars {
    Move front;
    Move back;
    double frontStep = 0;
  };
  Bars& barsOf(SideEnum::Type side) { return bars_[side == SideEnum::ENEMY ? 1 : 0]; }
  void onUpdate(double dt);

  BattleView& view_;
  double speed_;
  std::array<Bars, 2> bars_;
  double backStep_ = 1;   // of both sides
  double backDelay_ = 0;  // likewise, in battle time
};
