#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Handler.h"
#include "engine/core/SafeList.h"

namespace engine {

class Node;

/// A repeated or delayed call that is under way. Copies name the same one; dropping them doesn't stop it.
class Timer {
 public:
  Timer() = default;
  void stop();
  bool isRunning() const;

 private:
  friend class Scheduler;
  struct State;
  explicit Timer(std::weak_ptr<State> state) : state_(std::move(state)) {}
  std::weak_ptr<State> state_;
};

/// Calls functions as frames pass. One is driven by game time, which a time scale slows and speeds up, and
/// one by real time, for everything that concerns the network.
class Scheduler {
 public:
  /// Calls every `interval` seconds, at most once a frame, with the time since the last call; 0 is every
  /// frame. With a node, time stands still while the node is not in the running scene.
  Timer every(double interval, Handler<void(double)> function, Node* node = nullptr);
  /// Calls once. Delayed calls run by due time, then in the order of asking, never in the frame that asks.
  Timer after(double delay, Callback function, Node* node = nullptr);
  /// What is asked for from here on waits for the next frame.
  void startFrame() { askedBefore_ = asked_; }
  void update(double dt);

 private:
  Timer add(Timer::State state);

  SafeList<std::shared_ptr<Timer::State>> timers_;
  std::uint64_t asked_ = 0;
  std::uint64_t askedBefore_ = 0;
};

}  // namespace engine
