/*
 * Carries a motion along its model. `move` resets the clock and asks for updates; `update` then
 * reads the distance, reports a changed acceleration, shows the step and ends the effect when the
 * model or a positive duration is over.
 */
#include "util/effect_utils/MoveEffect.h"

#include "engine/Engine.h"
#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"

void MoveEffect::move(VeloTimeModel model) {
  comp_ = std::move(model);
  time_ = preTime_ = deltaStep_ = 0;
  scheduleUpdate();
}

void MoveEffect::update(double dt) {
  const auto self = weak_from_this().lock();  // whoever hears of it may let it go
  preTime_ = time_;
  time_ += dt;
  const double before = deltaStep_;
  deltaStep_ = comp_.getStep(time_);
  handleEvent();
  updateView_(deltaStep_, deltaStep_ - before);

  const double limit = getDuration().value_or(0);
  if (time_ < comp_.getDuration() && (limit <= 0 || time_ < limit)) return;
  // `self` holds the object through the callbacks, so `endView_` can still be called after them.
  end_();
  endView_();
}

void MoveEffect::handleEvent() {
  const double before = comp_.getAcceleration(preTime_);
  const double now = comp_.getAcceleration(time_);
  if (before == now) return;
  // An acceleration that falls from 10 to 0 gives PositiveToZero; a rise from 0 to 10 has no name
  // and stays -1.
  engine::Value state = -1;
  if (before > 0 && now == 0) state = AccelerationState::PositiveToZero;
  if (before == 0 && now < 0) state = AccelerationState::ZeroToNegative;
  engine::events().dispatch(
      GlobalEvent::ACCELERATION_CHANGE_EVENT,
      engine::Value::record({{"preAccel", before}, {"curAccel", now}, {"state", state}, {"sender", this}}));
}
