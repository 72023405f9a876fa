#include "util/effect_utils/MoveEffect.h"

#include "engine/Engine.h"
#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"

void MoveEffect::move(VeloTimeModel model) {
  _comp = std::move(model);
  _time = _preTime = _deltaStep = 0;
  scheduleUpdate();
}

void MoveEffect::update(double dt) {
  const auto self = weak_from_this().lock();  // whoever hears of it may let it go
  _preTime = _time;
  _time += dt;
  const double before = _deltaStep;
  _deltaStep = _comp.getStep(_time);
  handleEvent();
  _updateView(_deltaStep, _deltaStep - before);

  const double limit = getDuration().value_or(0);
  if (_time < _comp.getDuration() && (limit <= 0 || _time < limit)) return;
  _end();
  _endView();
}

void MoveEffect::handleEvent() {
  const double before = _comp.getAcceleration(_preTime);
  const double now = _comp.getAcceleration(_time);
  if (before == now) return;
  engine::Value state = -1;
  if (before > 0 && now == 0) state = AccelerationState::PositiveToZero;
  if (before == 0 && now < 0) state = AccelerationState::ZeroToNegative;
  engine::events().dispatch(
      GlobalEvent::ACCELERATION_CHANGE_EVENT,
      engine::Value::record({{"preAccel", before}, {"curAccel", now}, {"state", state}, {"sender", this}}));
}
