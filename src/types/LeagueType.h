#pragma once

/// What a member may do in his league, keys of `LeagueJobConfig`. A smaller number is a higher rank.
namespace E_LEAGUE_JOB {
enum Type {
  LEADER = 1,
  MANAGER = 2,
  FOLLOWER = 3,
};
}  // namespace E_LEAGUE_JOB
