#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "types/LeagueType.h"
#include "types/Triple.h"
#include "util/RichMessage.h"

/// Whom a league takes. 0 asks for nothing.
struct LeagueCondition {
  std::int64_t dh = 0;  // a rank
  std::int64_t power = 0;
  bool isAuto = true;  // whoever meets the conditions joins at once
};

/// A member of the player's league.
struct LeagueMemberData {
  std::int64_t player_id = 0;
  std::string name;
  int level = 1;
  int dh_id = 1;  // his rank
  int job_id = E_LEAGUE_JOB::LEADER;
  std::int64_t contribution = 0;
  std::int64_t total_contribution = 0;
  std::int64_t active_score = 0;
  bool is_online = false;
  double timestamp = 0;  // of his last login
  std::int64_t ss_power = 0;
  int avatar = 0;
  int pendant = 0;
  int gender = 1;
  int vip = 0;
};

/// Who wants to join the player's league.
struct LeagueApplyData {
  std::int64_t id = 1;  // of his application
  std::int64_t player_id = 0;
  std::string name;
  int level = 1;
  int dh_id = 1;
  std::int64_t power = 1;
};

/// The player's league.
struct LeagueData {
  std::int64_t id = 0;
  std::string name;
  std::string announcement;
  std::int64_t exp = 0;
  std::vector<LeagueMemberData> member_list;  // in the server's order, as the others
  std::vector<LeagueApplyData> apply_list;
  std::vector<LeagueApplyData> invite_list;
  LeagueCondition condition;

  // What the experience has brought.
  int lv = 0;
  int member_limit = 0;
  std::int64_t exp_limit = 0;  // that of the next level

  int member_num() const { return static_cast<int>(member_list.size()); }
};

/// Where the player himself has applied.
struct LeagueOwnApply {
  std::int64_t id = 0;
  std::int64_t leagueId = 0;
};

/// What the player's league asks of him, from `TaskLeagueConfig`.
struct LeagueTaskData {
  int id = 1;
  int process = 1;
  int value = 1;  // how often he has done it
  int limit = 0;
  int score = 0;  // activity for each time
  std::string name;
  std::string icon;
  std::vector<std::int64_t> Goto;
};

/// The player's membership.
struct LeagueMyData {
  std::int64_t id = 0;  // of the league, 0 for none
  std::string name;     // empty without one
  int my_job_id = 0;
  std::int64_t cur_contribution = 0;  // what is left to spend
  std::int64_t total_contribution = 0;
  std::int64_t active = 0;
  std::vector<LeagueOwnApply> apply_list;
  std::vector<LeagueTaskData> task_list;
};

/// A league to choose, or one that has invited the player.
struct LeagueListData {
  std::int64_t id = 0;  // of the invitation
  std::int64_t league_id = 0;
  std::string name;
  int lv = 1;
  int member_num = 1;
  int member_limit = 0;
  bool boOperator = true;  // the player meets its conditions
  bool isApply = false;    // his application waits there
};

/// A line of the league's record, from `LeagueLogConfig`.
struct LeagueRecordData {
  int id = 1;
  int m_type = E_RECORD_TYPE::ACTIVE;
  std::string content;
  std::vector<RichParam> param;
  double time = 0;
};

/// What a member, or the league itself, gives to all.
struct LeagueGiftData {
  std::int64_t id = 0;
  int tid = 0;      // of `LeagueGiftConfig`
  double time = 0;  // when it was given; 0 for one that never ends
  std::string player_name;
  int player_dh = 0;
  std::vector<Triple> award;  // known once it is opened
};
