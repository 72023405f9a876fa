#pragma once

#include "engine/core/Object.h"

/// Looks up a well-known host once a second, to notice that the device is offline long before a connection
/// does.
class HostProbe : public engine::Object {
 public:
  void update(double dt);
  bool isUnreachable() const { return state_ != State::Reachable; }
  /// Whether the last lookup found the host.
  bool isFound() const { return state_ != State::Unreachable; }
  /// A connection was made, which says more than any lookup.
  void reset() { state_ = State::Reachable; }

 private:
  enum class State { Reachable, Unreachable, BackAgain };
  void look();
  void onFound(bool found);

  State state_ = State::Reachable;
  bool isLooking_ = false;
  double untilLook_ = 0;
  double sinceBack_ = 0;
};
