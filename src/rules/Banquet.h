#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

// A league's banquet: how many find a desk, and what it brings. Rewards grow with the league's level and with
// the heat that its guests have raised.

int calcBanquetDesks(int leagueLevel);
double calcBanquetFactor(int leagueLevel, std::int64_t heat);
std::vector<Triple> calcBanquetRewards(int leagueLevel, std::int64_t heat);
/// Rounds that a guest at a desk is paid for.
int getBanquetRounds();
