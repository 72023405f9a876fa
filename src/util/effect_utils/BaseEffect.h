#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

enum class EffectState { Idle = 1, Running = 2, Pause = 3 };

/// Something that animates its target over time, starts at once or after a delay, and calls back when it has
/// ended. It stops when nobody keeps it any more.
class BaseEffect : public engine::Object {
 public:
  /// An effect without a duration ends by its own rule.
  explicit BaseEffect(std::optional<double> dur = {}, engine::Callback callback = {});

  /// A change of the scene stops an effect that was given a delay, also while it waits.
  void run(double delay = 0);
  virtual void pause();
  virtual void resume();
  /// Stops it without calling back.
  virtual void destroy();

  void addCallback(engine::Callback callback) { callbackLst_.push_back(std::move(callback)); }
  EffectState getState() const { return state_; }
  std::optional<double> getDuration() const { return dur_; }

 protected:
  /// Starts the work. Subclasses call this first.
  virtual void execute_();
  /// Runs in every frame once `scheduleUpdate` has asked for it, and ends the effect when its time is over.
  virtual void update(double dt);
  /// Callbacks may let this object go: nothing of it can be used after this.
  virtual void end_();
  void scheduleUpdate();

 private:
  std::optional<double> dur_;
  double time_ = 0;
  std::vector<engine::Callback> callbackLst_;
  EffectState state_ = EffectState::Idle;
  engine::Timer updateEntry_;
  engine::Timer delayEntry_;
  bool hearsSceneChanges_ = false;
};
using EffectPtr = std::shared_ptr<BaseEffect>;
