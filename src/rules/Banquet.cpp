/*
 * Derives a banquet's desks, rounds and rewards from the config tables; the rewards are base
 * amounts times one common factor.
 */
#include "rules/Banquet.h"

#include <algorithm>
#include <cmath>

#include "config/BanquetHeatConfig.h"
#include "config/LeagueConfig.h"
#include "config/SystemParamConfig.h"

namespace {

constexpr int kRewards = 20;
constexpr int kRounds = 21;

/// Whoever knows no level yet is at the first one.
const LeagueConfigRow* findLevel(int level) { return LeagueConfig.find(std::max(level, 1)); }

}  // namespace

int calcBanquetDesks(int leagueLevel) {
  const LeagueConfigRow* row = findLevel(leagueLevel);
  return row ? static_cast<int>(row->desk_num) : 0;
}

double calcBanquetFactor(int leagueLevel, std::int64_t heat) {
  const LeagueConfigRow* level = findLevel(leagueLevel);
  double ofHeat = 0;
  for (const auto& row : BanquetHeatConfig.getRows()) {
    // The last row that fits replaces earlier ones, so rows must be in ascending order of heat.
    if (row.heat <= heat) ofHeat = row.rate;
  }
  // Bonuses are added, not multiplied: 0.1 and 0.2 make 1.3.
  return 1 + (level ? level->rate : 0) + ofHeat;
}

std::vector<Triple> calcBanquetRewards(int leagueLevel, std::int64_t heat) {
  constexpr double kPrecision = 1e-6;  // so that 5000 × 1.1 isn't more than 5500
  const double factor = calcBanquetFactor(leagueLevel, heat);
  std::vector<Triple> rewards = triplesOf(SystemParamConfig.value(kRewards));
  // Fractions round up, so 5 × 1.1 gives 6.
  for (Triple& reward : rewards) reward.amount = std::ceil(reward.amount * factor - kPrecision);
  return rewards;
}

int getBanquetRounds() { return SystemParamConfig.value(kRounds).toInt<int>(); }
