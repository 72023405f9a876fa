#pragma once

#include "Module.h"
#include "ui/guide/StoryExecutor.h"

/// Guides and stories.
class GuideMgr : public Module {
 public:
  GuideMgr();

 private:
  StoryExecutor stories_;
};
