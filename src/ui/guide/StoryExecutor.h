#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Stories. `guideMgr` owns it.
class StoryExecutor : public Module {
 public:
  /// Whether the player has seen the story.
  bool isCompleted(int /*story*/) const { NOT_BUILT(true); }
};
