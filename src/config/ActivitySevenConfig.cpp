/*
 * Turns a day's raw award list into typed bands, one for each entry and in the same order.
 */
#include "config/ActivitySevenConfig.h"

std::vector<RankBand> ActivitySevenConfigTable::getBands(Key day) const {
  std::vector<RankBand> bands;
  for (const engine::Value& band : rank_award(day).items()) {
    bands.push_back({.first = band[0].toInt(), .last = band[1].toInt(), .rewards = triplesOf(band[2])});
  }
  return bands;
}
