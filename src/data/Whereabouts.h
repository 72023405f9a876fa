#pragma once

#include <functional>
#include <optional>

#include "engine/core/Object.h"

class UIer;

/// Where the player is at a moment. What he asks for from there opens only as long as he hasn't turned to
/// something else: an answer may come late.
class Whereabouts {
 public:
  Whereabouts();
  /// Nothing that he has tapped later has led him elsewhere, no battle has begun, and he has stayed or the
  /// loading wait has kept him.
  bool isStillThere() const;
  /// Does what he has asked for from here, which may lead him on.
  void follow(const std::function<void()>& act) const;

 private:
  std::optional<int> scene_;
  engine::Weak<UIer> screen_;  // the one in front
  double time_;
  int tap_;  // counts them
};
