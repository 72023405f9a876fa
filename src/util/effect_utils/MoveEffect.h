#pragma once

#include <memory>

#include "util/effect_utils/BaseEffect.h"
#include "util/effect_utils/VeloTimeModel.h"

/// What a motion has just begun to do.
enum class AccelerationState {
  PositiveToZero = 0,  // it has its full speed
  ZeroToNegative = 1,  // it slows down
  WillStop = 2,        // it soon stops
};

/// Moves something by steps whose speed follows a model. Every change of the acceleration is told as
/// `ACCELERATION_CHANGE_EVENT` with {preAccel, curAccel, state, sender}; changes without a name have state
/// -1.
class MoveEffect : public BaseEffect, public std::enable_shared_from_this<MoveEffect> {
 protected:
  using BaseEffect::BaseEffect;

  /// Sets off. It ends with the model, or with the effect's duration when that isn't 0.
  void move(VeloTimeModel model);
  /// Whether the last frame has passed this moment.
  bool hasPassed(double time) const { return preTime_ <= time && time <= time_; }

  /// Shows all steps so far, `lastSteps` of which belong to this frame.
  virtual void updateView_(double steps, double lastSteps) = 0;
  /// Runs after the callbacks.
  virtual void endView_() {}

 private:
  void update(double dt) override;
  void handleEvent();

  VeloTimeModel comp_;
  double time_ = 0;
  double preTime_ = 0;
  double deltaStep_ = 0;
};
