#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "types/LeagueType.h"
#include "ui/league/LeagueCp.h"
#include "ui/league/LeagueHelp.h"

/// A member of a league.
struct LeagueMember {
  std::int64_t player_id = 0;
  std::string name;
  int dh_id = 0;  // his rank
  int avatar = 0;
  int job_id = E_LEAGUE_JOB::LEADER;
  std::int64_t cur_contribution = 0;  // what is left to spend
};

/// The league.
class LeagueDB : public Module, public LeagueHelp, public LeagueCp {
 public:
  void clear() override {
    clearHelp();
    clearCp();
  }
  void onProtocol(int command, const engine::Value& data);

  /// The player's own membership.
  LeagueMember getMyData() const { NOT_BUILT({}); }
  std::vector<LeagueMember> getSortMemberList() const { NOT_BUILT({}); }
  /// The name of the player's league; empty outside one.
  std::string getLeagueNameForSDK() const { NOT_BUILT({}); }
  int getCurLeagueLv() const { NOT_BUILT(1); }

  // --- what waits there for the player ---
  bool checkHasApplyPlayer() const { NOT_BUILT({}); }
  bool isCanDonate() const { NOT_BUILT({}); }
  bool isShowLeagueSkillRed() const { NOT_BUILT({}); }
  bool isLeagueGiftRed() const { NOT_BUILT({}); }
};
