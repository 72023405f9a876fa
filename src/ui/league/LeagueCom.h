#pragma once

#include <cstdint>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "types/LeagueType.h"

/// The league's controller.
class LeagueCom : public Module {
 public:
  void reqToGetLeagueSkill() { NOT_BUILT(); }

  void openLeague() { NOT_BUILT(); }
  void openLeagueDonateUI() { NOT_BUILT(); }
  /// Moves the player's castle to where his league gathers, once he has agreed.
  void openMoveCastle() { NOT_BUILT(); }
  void inviteToJoinLeague(const std::vector<std::int64_t>& /*players*/) { NOT_BUILT(); }
  /// Asks whether the player is in a league.
  void reqPlayerLeagueData(engine::Callback done = {}) { NOT_BUILT(, done); }
  /// Asks for the player's own league.
  void reqLeagueData() { NOT_BUILT(); }
  void reqToUpdateLeagueData(const std::vector<E_LEAGUE_UPDATE_ID::Type>& /*changed*/) { NOT_BUILT(); }
};
