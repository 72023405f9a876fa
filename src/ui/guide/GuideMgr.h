#pragma once

#include "Module.h"
#include "ui/guide/StoryExecutor.h"

/// Guides and stories.
class GuideMgr : public Module {
 public:
  GuideMgr();
  void clear() override { stories_.clear(); }
  /// A story, a cut-scene or an introduction is on the screen.
  bool isStorying() const;

 private:
  StoryExecutor stories_;
};
