#pragma once

#include "Module.h"
#include "ui/guide/story/StoryExecutor.h"

/// Ties stories to the rest of the game.
class GuideMgr : public Module {
 public:
  GuideMgr();
  void clear() override { stories_.clear(); }
  void onDisconnected() override { stories_.onDisconnected(); }
  /// A story, a cut-scene or an introduction is on the screen.
  bool isStorying() const;
  /// For whoever works on stories.
  void openStorySelect() { stories_.openStorySelect(); }

 private:
  void onTaskEvent(const engine::Value& event);

  StoryExecutor stories_;
};
