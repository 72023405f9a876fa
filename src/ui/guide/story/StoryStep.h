#pragma once

#include "ui/common/UIer.h"

/// Base of the screens that show one step of a story. The story goes on when the screen ends its step; when
/// others close it, such as a logout, the player finds the step again.
class StoryStep : public UIer {
 public:
  /// The column `type` of `StoryConfig`.
  enum Type { Talk = 1, Companion, Chapter, CutScene, Fight, Screen };

 protected:
  explicit StoryStep(const std::string& className);
  void endStep();
};
