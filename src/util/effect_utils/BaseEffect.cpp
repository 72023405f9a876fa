/*
 * Carries an effect from its start to its end callbacks on two timers. `run` reaches `execute_` at
 * once or through the delay timer; the update timer, which a subclass asks for with
 * `scheduleUpdate`, drives `update` until the duration leads to `end_`.
 */
#include "util/effect_utils/BaseEffect.h"

#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "types/GlobalEvent.h"

BaseEffect::BaseEffect(std::optional<double> dur, engine::Callback callback) : dur_(dur) {
  if (callback) addCallback(std::move(callback));
}

void BaseEffect::run(double delay) {
  delayEntry_.stop();
  if (delay <= 0) {
    execute_();
    return;
  }
  // The flag keeps a second delayed run from adding a second listener.
  if (!std::exchange(hearsSceneChanges_, true)) {
    engine::events().listen(GlobalEvent::CHANGE_SCENE_EVENT,
                            {this, [this](const engine::Value&) { destroy(); }});
  }
  delayEntry_ = engine::scheduler().after(delay, {this, [this] { execute_(); }});
}

void BaseEffect::pause() {
  updateEntry_.stop();
  state_ = EffectState::Pause;
}

void BaseEffect::resume() {
  scheduleUpdate();
  state_ = EffectState::Running;
}

void BaseEffect::destroy() {
  updateEntry_.stop();
  delayEntry_.stop();
}

void BaseEffect::execute_() {
  time_ = 0;
  state_ = EffectState::Running;
}

void BaseEffect::update(double dt) {
  time_ += dt;
  if (dur_ && time_ >= *dur_) end_();
}

// State and timer are settled before the callbacks, so one that runs the effect anew isn't undone.
// The loop walks a copy, since the member may go with the object.
void BaseEffect::end_() {
  state_ = EffectState::Idle;
  updateEntry_.stop();
  const auto callbacks = callbackLst_;
  for (const auto& callback : callbacks) callback();
}

void BaseEffect::scheduleUpdate() {
  updateEntry_.stop();
  updateEntry_ = engine::scheduler().every(0, {this, [this](double dt) { update(dt); }});
}
