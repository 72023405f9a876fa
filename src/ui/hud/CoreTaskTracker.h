#pragma once

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// The core task that the player is at, and how far he is. A tap leads to its screen.
class CoreTaskTracker : public engine::Object {
 public:
  explicit CoreTaskTracker(engine::Widget& panel);

  /// Whether there is one to show.
  static bool hasTask();
  void updateTaskCore();
  /// Points beginners at it, unless a guide points somewhere.
  void updateCoreTaskNotify();

 private:
  engine::Widget& panel_;
};
