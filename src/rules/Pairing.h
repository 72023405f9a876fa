#pragma once

#include <vector>

#include "types/Triple.h"

// Two members of a league who sit together on its ground: three boxes and a last award fall due one after
// another, numbered from 1.

constexpr int kPairAwards = 4;

/// Seconds from the beginning until the award falls due.
double getPairTime(int award);
/// How long the two stay.
inline double getPairLength() { return getPairTime(kPairAwards); }
/// What it holds for members of a league of this level.
const std::vector<Triple>& getPairAward(int award, int leagueLevel);
/// Seconds between two events.
double getPairEventPause();
