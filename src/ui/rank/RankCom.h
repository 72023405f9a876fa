#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The leaderboards' controller.
class RankCom : public Module {
 public:
  void openRankUI(int /*page*/) { NOT_BUILT(); }
};
