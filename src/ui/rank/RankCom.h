#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The leaderboards' controller.
class RankCom : public Module {
 public:
  void openRankUI(int /*page*/) { NOT_BUILT(); }
  /// Asks for the player's place on a board; `ON_RANK_UPDATE` tells when it has come.
  void reqRank(int /*board*/) { NOT_BUILT(); }
  /// 0 for none.
  int getMyRank(int /*board*/) const { NOT_BUILT({}); }
};
