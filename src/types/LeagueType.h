#pragma once

/// What a member may do in his league, keys of `LeagueJobConfig`. A smaller number is a higher rank.
namespace E_LEAGUE_JOB {
enum Type {
  LEADER = 1,
  MANAGER = 2,
  FOLLOWER = 3,
};
}  // namespace E_LEAGUE_JOB

/// What of a league has changed and is fetched anew.
namespace E_LEAGUE_UPDATE_ID {
enum Type {
  NOTICE = 0,
  MEMBER = 1,
  APPLY = 2,
  INVITE = 3,
  CONDITION = 4,
  LEAGUE_ID = 5,
  CONTRIBUTION = 6,
  ACTIVE_SCORE = 7,
  LEAGUE_EXP = 8,
  TASK = 9,
  PARTY = 10,
};
}  // namespace E_LEAGUE_UPDATE_ID
