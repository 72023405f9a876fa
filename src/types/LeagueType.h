#pragma once

/// What a member may do in his league, keys of `LeagueJobConfig`. A smaller number is a higher rank.
namespace E_LEAGUE_JOB {
enum Type {
  LEADER = 1,
  MANAGER = 2,
  FOLLOWER = 3,
};
}  // namespace E_LEAGUE_JOB

/// What one member may do to another. The first three are what the server is asked to do.
namespace E_LEAGUE_PRIVILEGE_TYPE {
enum Type {
  PROMOTION = 1,
  DEMOTION = 2,
  FIRE = 3,  // the player himself: he leaves
  CONDITION = 97,
  ANNOUNCEMENT = 98,
  INVITE = 99,
};
}  // namespace E_LEAGUE_PRIVILEGE_TYPE

/// In which order members and applicants stand. Ten times an order is its reverse.
namespace E_LEAGUE_SORT_TYPE {
enum Type {
  DEFAULT = 1,
  JOB = 2,
  LEVEL = 3,
  ACTIVE_SCORE = 4,
  TOTAL_CONTRIBUTION = 5,
  POWER = 6,
  JOB_ADVERSE = 20,
  LEVEL_ADVERSE = 30,
  ACTIVE_SCORE_ADVERSE = 40,
  TOTAL_CONTRIBUTION_ADVERSE = 50,
  POWER_ADVERSE = 60,
};
}  // namespace E_LEAGUE_SORT_TYPE

/// What of a league, or of the player's membership, has changed and is fetched anew.
namespace E_LEAGUE_UPDATE_ID {
enum Type {
  NOTICE = 0,
  MEMBER = 1,
  APPLY = 2,   // the league's applicants, or where the player has applied
  INVITE = 3,  // whom the league has invited, or what has invited the player
  CONDITION = 4,
  LEAGUE_ID = 5,
  CONTRIBUTION = 6,
  ACTIVE_SCORE = 7,
  LEAGUE_EXP = 8,
  TASK = 9,
  PARTY = 10,
};
}  // namespace E_LEAGUE_UPDATE_ID

/// What a line of the league's record is about, `type` of `LeagueLogConfig`.
namespace E_RECORD_TYPE {
enum Type {
  OTHER = 0,   // members, levels, upkeep
  ACTIVE = 1,  // the banquet
  WAR = 2,     // fights on the world map
};
}  // namespace E_RECORD_TYPE

/// The skills of a league, `type` of `LeagueSkillConfig`.
namespace E_L_SKILL_TYPE {
enum Type {
  ATK = 1,
  DEFENSE = 2,
  HP = 3,
  CLEVER = 4,
  UPPER_HAND = 5,
};
}  // namespace E_L_SKILL_TYPE
