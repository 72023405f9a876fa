#pragma once

#include <cstdint>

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
};
