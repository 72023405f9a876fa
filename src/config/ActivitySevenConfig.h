#pragma once

#include <vector>

#include "config/ActivitySevenConfigBase.h"
#include "types/Triple.h"

/// What the places of a day's leaderboard bring.
struct RankBand {
  std::int64_t first = 0;
  std::int64_t last = 0;
  std::vector<Triple> rewards;
};

class ActivitySevenConfigTable : public ActivitySevenConfigBase {
 public:
  std::vector<RankBand> getBands(Key day) const;
};

extern ActivitySevenConfigTable ActivitySevenConfig;
