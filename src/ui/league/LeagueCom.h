#pragma once

#include <cstdint>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"

/// The league's controller.
class LeagueCom : public Module {
 public:
  void reqToGetLeagueSkill() { NOT_BUILT(); }

  void openLeague() { NOT_BUILT(); }
  void openLeagueDonateUI() { NOT_BUILT(); }
  void inviteToJoinLeague(const std::vector<std::int64_t>& /*players*/) { NOT_BUILT(); }
  /// Asks for the player's own league.
  void reqPlayerLeagueData(engine::Callback done = {}) { NOT_BUILT(, done); }
};
