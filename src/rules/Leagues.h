#pragma once

#include <cstdint>
#include <vector>

#include "config/LeagueJobConfig.h"
#include "types/LeagueType.h"

struct LeagueGiftLvConfigRow;

// What the tables say about leagues. Levels count from 1.

/// How far its experience has brought a league.
int leagueLevelOf(std::int64_t exp);
/// How many members it has room for.
int leagueMemberLimit(int level);
/// The experience that the next level takes; at the top that of the last.
std::int64_t leagueExpLimit(int level);
/// How far its members can raise a league's skills.
int leagueSkillLimit(int level);

/// A column of `LeagueJobConfig`, such as `&LeagueJobConfigRow::accept_apply`.
using LeagueRight = std::int64_t LeagueJobConfigRow::*;
/// The last job has none, whatever its row says.
bool hasLeagueRight(int job, LeagueRight right);

/// What somebody with the first job may do to a member with the second, in the order of the buttons.
std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> privilegesOver(int ownJob, int otherJob);
/// Whether he may leave: who leads others has to hand them over first.
bool mayQuitLeague(int job, int members);

// --- gifts to a league ---

/// Which the league gets depends on what its former ones were worth. Null without rows.
const LeagueGiftLvConfigRow* leagueGiftLevelOf(std::int64_t score);
/// All at once is for those who have come far enough, by their VIP level or by that of their cave.
struct LeagueGiftNeeds {
  std::int64_t vip;
  std::int64_t cave;
};
LeagueGiftNeeds needsToOpenAllGifts();
/// Gifts to a league wait as long, and who has left one gets no further gifts for as long.
constexpr double kLeagueGiftTime = 86400;
/// `lastQuit` is 0 for who has never left one.
constexpr bool getsLeagueGifts(double lastQuit, double now) {
  return lastQuit == 0 || now - lastQuit > kLeagueGiftTime;
}
