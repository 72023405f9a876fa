/*
 * Answers questions about leagues from their tables: levels and limits, the rights of jobs, and
 * gifts. Limits go through held, which pulls a level into the range of the table, so callers may
 * pass one beyond either end. Jobs are ranked by number, the lowest being the highest.
 */
#include "rules/Leagues.h"

#include <algorithm>

#include "config/LeagueConfig.h"
#include "config/LeagueGiftLvConfig.h"
#include "config/SystemParamConfig.h"

namespace {

int topLevel() { return static_cast<int>(LeagueConfig.getRows().size()); }

// The inner max keeps the bounds in order when the table is empty, as clamp requires.
int held(int level) { return std::clamp(level, 1, std::max(topLevel(), 1)); }

}  // namespace

int leagueLevelOf(std::int64_t exp) {
  // Climbs until a level asks for more than there is, so the table's experience has to ascend.
  int level = 1;
  while (level < topLevel() && LeagueConfig.exp(level + 1) <= exp) ++level;
  return level;
}

int leagueMemberLimit(int level) { return static_cast<int>(LeagueConfig.member_limit(held(level))); }

std::int64_t leagueExpLimit(int level) { return LeagueConfig.exp(held(level + 1)); }

int leagueSkillLimit(int level) { return static_cast<int>(LeagueConfig.skill_lv_limit(held(level))); }

bool hasLeagueRight(int job, LeagueRight right) {
  const LeagueJobConfigRow* row = LeagueJobConfig.find(job);
  // The number of rows doubles as the last job: with five rows, job 5 is refused.
  return row && job < static_cast<int>(LeagueJobConfig.getRows().size()) && row->*right == 1;
}

std::vector<E_LEAGUE_PRIVILEGE_TYPE::Type> privilegesOver(int ownJob, int otherJob) {
  using namespace E_LEAGUE_PRIVILEGE_TYPE;
  std::vector<Type> privileges;
  // Equals have no power over each other, nor has anyone over himself.
  if (ownJob >= otherJob) return privileges;
  if (hasLeagueRight(ownJob, &LeagueJobConfigRow::promotion)) privileges.push_back(PROMOTION);
  // There is no job below a follower.
  if (hasLeagueRight(ownJob, &LeagueJobConfigRow::demotion) && otherJob != E_LEAGUE_JOB::FOLLOWER) {
    privileges.push_back(DEMOTION);
  }
  if (hasLeagueRight(ownJob, &LeagueJobConfigRow::fire)) privileges.push_back(FIRE);
  return privileges;
}

const LeagueGiftLvConfigRow* leagueGiftLevelOf(std::int64_t score) {
  const auto& rows = LeagueGiftLvConfig.getRows();
  const auto found = std::ranges::find_if(rows, [score](const LeagueGiftLvConfigRow& row) {
    // The upper end is exclusive: a score that equals it belongs to a later row.
    return row.score_range.size() == 2 && row.score_range[1] > score;
  });
  if (found != rows.end()) return &*found;
  // Scores beyond all ranges stay at the last row.
  return rows.empty() ? nullptr : &rows.back();
}

LeagueGiftNeeds needsToOpenAllGifts() {
  constexpr int kNeeds = 169;
  const engine::Value& needs = SystemParamConfig.value(kNeeds);
  return {.vip = needs[0].toInt(), .cave = needs[1].toInt()};
}

bool mayQuitLeague(int job, int members) { return job != E_LEAGUE_JOB::LEADER || members == 1; }
