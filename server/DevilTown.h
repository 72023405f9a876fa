#pragma once

#include <set>

#include "server/Kept.h"

namespace server {

/// Where newcomers learn what awaits them. The others are numbered from 1.
constexpr int kTrainingHall = 100;

/// The halls of the devil town that a player knows, keys of `EliteDupConfig`.
struct DevilTownHalls {
  std::set<int> entered;
  std::set<int> cleared;
};
KEPT(DevilTownHalls, entered, cleared)

}  // namespace server
