/*
 * Reads the times and rewards of pairing from the system parameters and the league table.
 */
#include "rules/Pairing.h"

#include <algorithm>
#include <array>

#include "config/LeagueConfig.h"
#include "config/SystemParamConfig.h"

namespace {

constexpr int kEventPause = 89;
constexpr int kTimes = 91;

}  // namespace

// The award must be a valid number from 1, as it isn't checked here.
double getPairTime(int award) { return SystemParamConfig.value(kTimes)[award - 1][1].toReal(); }

const std::vector<Triple>& getPairAward(int award, int leagueLevel) {
  static const std::vector<Triple> none;
  static constexpr std::array kColumns{&LeagueConfigRow::award1, &LeagueConfigRow::award2,
                                       &LeagueConfigRow::award3, &LeagueConfigRow::award4};
  const LeagueConfigRow* row = LeagueConfig.find(std::max(leagueLevel, 1));
  // The empty list is static because a reference to it is returned.
  return row && award >= 1 && award <= kPairAwards ? row->*kColumns[award - 1] : none;
}

double getPairEventPause() { return SystemParamConfig.value(kEventPause).toReal(); }
