#pragma once

#include <cstdint>
#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// A member of a league.
struct LeagueMember {
  std::int64_t cur_contribution = 0;  // what is left to spend
};

/// The league.
class LeagueDB : public Module {
 public:
  /// The player's own membership.
  LeagueMember getMyData() const { NOT_BUILT({}); }
  /// The name of the player's league; empty outside one.
  std::string getLeagueNameForSDK() const { NOT_BUILT({}); }
};
