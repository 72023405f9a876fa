/*
 * Gathers the awards of a cave's ranking together with the player's own award and a text for his
 * rank. listAwards reads the rows of one board and sorts them by their first rank; awardsOfCave
 * then uses that list both to find the player's award and to describe his standing.
 */
#include "ui/common/CaveAwards.h"

#include <algorithm>

#include "GameClass.h"
#include "config/WorldFairyLandAwardConfig.h"
#include "config/WorldMap.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "rules/CaveAwards.h"
#include "types/AttrType.h"
#include "ui/common/RankAwards.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/rank/RankCom.h"

namespace {

// Serves as the sort key of awards without a rank of their own and as the limit from which a rank
// counts as none.
constexpr std::int64_t kUnranked = 99999;

/// 0 stands for everybody else, who comes last.
std::vector<RankAward> listAwards(int board) {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const int castle = city.getBuildingLv(city.getFirstBuildingId(E_BUILDING_TYPE::DONGFU));
  // A board number packs cave and kind together. If SLG_CONTEST were 100, board 302 would be cave
  // 3 and kind 2, and the key below (2 - 1) * 10 + 3 = 13.
  const int cave = board / E_RANK_TYPE::SLG_CONTEST;
  const int kind = board % E_RANK_TYPE::SLG_CONTEST;
  std::vector<RankAward> awards;
  for (const auto* row : SlgCaveAwardMap[(kind - 1) * 10 + cave]) {
    awards.push_back({.ranks = row->award_range,
                      .name = row->rank_name,
                      .quality = static_cast<int>(row->quality),
                      .icon = WorldFairyLandAwardConfig.award_icon(row->id),
                      .rewards = caveAwardsOf(*row, castle)});
  }
  // Stable, so that rows with the same first rank keep the order of the table.
  std::ranges::stable_sort(awards, {}, [](const RankAward& award) {
    return award.ranks.empty() || award.ranks.front() == 0 ? kUnranked : award.ranks.front();
  });
  return awards;
}

/// Beyond the last bracket nobody counts any more.
std::string describeRank(const std::vector<RankAward>& awards, std::int64_t rank) {
  if (rank <= 0 || rank >= kUnranked) return stringCfgCom.content("slg_cave_norank");
  std::int64_t last = 0;
  for (const RankAward& award : awards) {
    // Only ranges with two ends count as brackets. If the last one ends at 50, rank 73 reads ">50"
    // and rank 12 stays "12"; without any bracket the plain rank is shown.
    if (award.ranks.size() == 2) last = std::max(last, award.ranks[1]);
  }
  return last > 0 && rank > last ? engine::formatText(">%d", last) : std::to_string(rank);
}

}  // namespace

RankAwards awardsOfCave(int board, std::int64_t rank) {
  const std::vector<RankAward> awards = listAwards(board);
  return {.awards = awards, .own = findRankAward(awards, rank), .standing = describeRank(awards, rank)};
}
