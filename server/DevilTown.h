#pragma once

#include <set>

namespace server {

/// Where newcomers learn what awaits them. The others are numbered from 1.
constexpr int kTrainingHall = 100;

/// The halls of the devil town that a player knows, keys of `EliteDupConfig`.
struct DevilTownHalls {
  std::set<int> entered;
  std::set<int> cleared;
};

}  // namespace server
