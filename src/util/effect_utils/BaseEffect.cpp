#include "util/effect_utils/BaseEffect.h"

#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"

BaseEffect::BaseEffect(std::optional<double> dur, engine::Callback callback) : _dur(dur) {
  if (callback) addCallback(std::move(callback));
}

void BaseEffect::run(double delay) {
  _delayEntry.stop();
  if (delay <= 0) {
    _execute();
    return;
  }
  if (!std::exchange(hearsSceneChanges_, true)) {
    engine::events().listen(GlobalEvent::CHANGE_SCENE_EVENT,
                            {this, [this](const engine::Value&) { destroy(); }});
  }
  _delayEntry = engine::scheduler().after(delay, {this, [this] { _execute(); }});
}

void BaseEffect::pause() {
  _updateEntry.stop();
  _state = EffectState::Pause;
}

void BaseEffect::resume() {
  scheduleUpdate();
  _state = EffectState::Running;
}

void BaseEffect::destroy() {
  _updateEntry.stop();
  _delayEntry.stop();
}

void BaseEffect::_execute() {
  _time = 0;
  _state = EffectState::Running;
}

void BaseEffect::update(double dt) {
  _time += dt;
  if (_dur && _time >= *_dur) _end();
}

void BaseEffect::_end() {
  _state = EffectState::Idle;
  _updateEntry.stop();
  const auto callbacks = _callbackLst;
  for (const auto& callback : callbacks) callback();
}

void BaseEffect::scheduleUpdate() {
  _updateEntry.stop();
  _updateEntry = engine::scheduler().every(0, {this, [this](double dt) { update(dt); }});
}
