/*
 * Keeps the leaderboards in two maps by type: whole boards, and the player's rank alone. A reply
 * with a list fills both, a reply with only his rank just the second. The two differ on purpose
 * for a player without a rank: `ranks_` keeps 0, while the board holds a large number that
 * compares as last.
 */
#include "ui/rank/RankDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/RankConfig.h"
#include "data/StringCfgCom.h"
#include "ui/shop/ShopDB.h"

using engine::Value;

static const GameModule rankDBModule("ui.rank.RankDB", &GameClass::rankDB);

namespace {

RankEntryData entryOf(const Value& record) {
  return {.player_id = record["player_id"].toInt(),
          .rank = record["rank"].toInt(),
          .name = record["nick"].toText(),
          .value_1 = record["value"],
          .value_2 = record["subvalue"],
          .dh_id = record["dh"].toInt<int>(1),
          .avatar = record["avatar"].toInt<int>(),
          .pendant = record["pendant"].toInt<int>(),
          .param = record["param"]};
}

}  // namespace

void RankDB::clear() {
  constexpr std::int64_t kUnknown = 9999;
  ranks_.clear();
  boards_.clear();
  // Boards of the leaderboards' screen get an entry at once, so that their tabs exist before any
  // reply. Their `total_len` stays empty, which tells them from a board that came back without
  // lines.
  for (const RankConfigRow& row : RankConfig.getRows()) {
    const int type = static_cast<int>(row.tid);
    if (row.is_show_on_rank == 1) boards_[type] = {.rank_type = type, .my_rank_data = {.rank = kUnknown}};
  }
}

void RankDB::initRankList(int type, const Value& reply) {
  constexpr std::int64_t kNone = 99999;
  RankBoardData board{.rank_type = type, .total_len = reply["len"].toInt()};
  for (const Value& record : reply["info"].items()) board.data.push_back(entryOf(record));
  board.my_rank_data = entryOf(reply["self_info"][0]);
  // The order matters: the rank is stored here as the server sent it, before the next line
  // replaces 0 by 99999 in the board.
  ranks_[type] = board.my_rank_data.rank;
  if (board.my_rank_data.rank == 0) board.my_rank_data.rank = kNone;
  boards_[type] = std::move(board);
}

std::vector<const RankBoardData*> RankDB::getRankList() const {
  std::vector<const RankBoardData*> boards;
  for (const auto& [type, board] : boards_) {
    // Any board that was asked for is stored, even one without a row in `RankConfig`. `find` comes
    // first, so that only known types are looked up further.
    if (RankConfig.find(type) && isShowRank(type)) boards.push_back(&board);
  }
  std::ranges::stable_sort(boards, {},
                           [](const RankBoardData* board) { return RankConfig.order(board->rank_type); });
  return boards;
}

bool RankDB::isShowRank(int type) {
  // A last day of 0 sets no limit. With 7 the board is still shown on day 7 and gone on day 8.
  const std::int64_t lastDay = RankConfig.rank_date(type);
  return lastDay == 0 || lastDay >= Game->shopDB->getOpenDate();
}

const RankBoardData* RankDB::getRankInfoByType(int type) const {
  const auto found = boards_.find(type);
  // Points into the map: it stays valid when other boards arrive, but not after `clear()`, and a
  // new reply for the same board changes what it points to.
  return found == boards_.end() ? nullptr : &found->second;
}

std::int64_t RankDB::getMyRank(int type) const {
  const auto found = ranks_.find(type);
  return found == ranks_.end() ? 0 : found->second;
}

std::string RankDB::getRankName(std::int64_t rank) {
  return rank == 0 ? stringCfgCom.content("common_none") : std::to_string(rank);
}
