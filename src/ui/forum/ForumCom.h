#pragma once

#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// The boards on which players comment things of the game.
class ForumCom : public Module {
 public:
  /// The comments on one thing of a kind, such as "fabao" for talismans.
  void openForumView(const std::string& /*kind*/, int /*id*/) { NOT_BUILT(); }
};
