#pragma once

#include <vector>

#include "config/WorldFairyLandAwardConfig.h"
#include "types/Triple.h"

/// What a place on a leaderboard of the caves earns. There is more for those whose castle has grown.
inline std::vector<Triple> caveAwardsOf(const WorldFairyLandAwardConfigRow& row, int castleLevel) {
  constexpr int kGrown = 15;
  std::vector<Triple> awards = row.award;
  if (castleLevel >= kGrown) awards.insert(awards.end(), row.extra_award.begin(), row.extra_award.end());
  return awards;
}
