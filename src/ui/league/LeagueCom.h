#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "NotBuilt.h"
#include "data/BaseCom.h"
#include "types/LeagueType.h"

/// The league's controller.
class LeagueCom : public BaseCom {
 public:
  LeagueCom();

  // --- companions that members lend to each other ---
  void reqGetLeagueHelpInfo(Done done = {}) { request(27100, {0}, std::move(done)); }
  /// Lends one of the player's. The callback also hears of a refusal.
  void reqLeagueHelp(int companion, Done done = {}) { request(27101, {companion}, std::move(done)); }

  void reqToGetLeagueSkill() { NOT_BUILT(); }

  void openLeague() { NOT_BUILT(); }
  void openLeagueDonateUI() { NOT_BUILT(); }
  /// Moves the player's castle to where his league gathers, once he has agreed.
  void openMoveCastle() { NOT_BUILT(); }
  /// Looks for leagues or players by their names.
  enum Sought { Leagues = 1, Players = 2 };
  void openLeagueSearchUI(int /*sought*/) { NOT_BUILT(); }
  void inviteToJoinLeague(const std::vector<std::int64_t>& /*players*/) { NOT_BUILT(); }
  /// Asks whether the player is in a league.
  void reqPlayerLeagueData(engine::Callback done = {}) { NOT_BUILT(, done); }
  /// Asks for the player's own league.
  void reqLeagueData() { NOT_BUILT(); }
  void reqToUpdateLeagueData(const std::vector<E_LEAGUE_UPDATE_ID::Type>& /*changed*/) { NOT_BUILT(); }
};
