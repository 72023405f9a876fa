#pragma once

#include <optional>

#include "engine/core/Object.h"

class UIer;

/// Where the player is at a moment. What he asks for from there opens only as long as he hasn't turned to
/// something else: an answer may come late.
class Whereabouts {
 public:
  Whereabouts();
  /// The loading wait has kept him there, or he has stayed, and no battle has begun.
  bool isStillThere() const;

 private:
  std::optional<int> scene_;
  engine::Weak<UIer> screen_;  // the one in front
  double time_;
};
