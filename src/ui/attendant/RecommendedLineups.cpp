/*
 * Reads recommended lineups from the config table and remembers which ones the player has just
 * completed. A gain goes through addAttendantRecommendSatisfy, which puts the finished lineups
 * into completed_; the red marks are answered from that set until clearRecommendIdRed takes a
 * lineup out. The static methods don't touch the set.
 */
#include "ui/attendant/RecommendedLineups.h"

#include <algorithm>
#include <cstdint>
#include <map>

#include "GameClass.h"
#include "config/AttLineupConfig.h"
#include "data/StringCfgCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/talisman/TalismanDB.h"

namespace {

// Converts the 64-bit numbers of the table to the int ids used elsewhere.
std::vector<int> idsOf(const std::vector<std::int64_t>& cell) { return {cell.begin(), cell.end()}; }

RecommendedLineup lineupOf(const AttLineupConfigRow& row) {
  return {.id = static_cast<int>(row.id),
          .type = static_cast<int>(row.type),
          .is_recommend = row.recommend_type == 1,
          .name = row.title_name,
          .desc = row.title_desc,
          .attendant_list = idsOf(row.attendant),
          .talisman_tid_list = idsOf(row.talisman)};
}

// An empty list counts as fulfilled, so a lineup without talismans needs only its companions.
bool isComplete(const AttLineupConfigRow& row) {
  return std::ranges::all_of(idsOf(row.attendant),
                             [](int tid) { return Game->attendantDB->isHaveAttendant(tid); }) &&
         std::ranges::all_of(idsOf(row.talisman),
                             [](int tid) { return Game->talismanDB->existTidTalisman(tid); });
}

}  // namespace

RecommendedLineup RecommendedLineups::parseRecommendData(int id) {
  const auto* row = AttLineupConfig.find(id);
  return row ? lineupOf(*row) : RecommendedLineup();
}

std::vector<RecommendedLineup> RecommendedLineups::getRecommendListByType(int type) {
  std::vector<RecommendedLineup> lineups;
  for (const auto& row : AttLineupConfig.getRows()) {
    if (row.type == type) lineups.push_back(lineupOf(row));
  }
  return lineups;
}

std::string RecommendedLineups::getRecommendTips() {
  std::map<int, std::int64_t> levels;
  for (const AttendantPtr& companion : Game->attendantDB->getAttendantsList()) {
    // Levels are added up by race, so two companions of levels 30 and 20 outweigh a single one of
    // level 45.
    levels[companion->race] += companion->level;
  }
  // Has to come before the search, which would give end() for an empty map. On a tie the race with
  // the lowest number wins, as max_element keeps the first.
  if (levels.empty()) return stringCfgCom.content("recommend_tips_1");
  const auto most = std::ranges::max_element(levels, {}, [](const auto& entry) { return entry.second; });
  const std::string race = getAttendantRaceStr(most->first);
  return stringCfgCom.contentfmt("recommend_tips", race, race);
}

void RecommendedLineups::addAttendantRecommendSatisfy(int companion, int talisman) {
  for (const auto& row : AttLineupConfig.getRows()) {
    const bool isPart =
        std::ranges::count(row.attendant, companion) > 0 || std::ranges::count(row.talisman, talisman) > 0;
    // Only lineups with the new companion or talisman are looked at, so older complete ones don't
    // light up again. The stores must already hold the gain when this is called, since isComplete
    // asks them.
    if (isPart && isComplete(row)) completed_.insert(static_cast<int>(row.id));
  }
}

bool RecommendedLineups::checkRecommendShowRedByType(int type) const {
  return std::ranges::any_of(completed_, [type](int id) { return AttLineupConfig.type(id) == type; });
}

// The id goes before the notice, so that listeners who ask again find the mark gone.
void RecommendedLineups::clearRecommendIdRed(int id) {
  completed_.erase(id);
  Game->notify("clear_recommend");
}
