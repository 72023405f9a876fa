#pragma once

#include "engine/core/Object.h"

/// Looks up a well-known host once a second, to notice that the device is offline long before a connection
/// does.
class HostProbe : public engine::Object {
 public:
  void update(double dt);
  /// Whether the last lookup found the host.
  bool isFound() const { return isFound_; }
  /// A connection was made, which says more than any lookup.
  void reset() { isFound_ = true; }

 private:
  void look();
  void onAnswer(bool found);

  bool isFound_ = true;
  bool isLooking_ = false;
  double untilLook_ = 0;
};
