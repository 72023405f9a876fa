#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"

/// A line of a leaderboard. What the two values are, names and texts or numbers, says its row of
/// `RankConfig`.
struct RankEntryData {
  std::int64_t player_id = 0;
  std::int64_t rank = 0;
  std::string name;
  engine::Value value_1;
  engine::Value value_2;
  int dh_id = 1;  // his rank
  int avatar = 0;
  int pendant = 0;
  engine::Value param;  // a list of what an `E_CONTENT_TYPE` describes, such as his best talisman

  bool operator==(const RankEntryData&) const = default;
};

/// A leaderboard, as far as it has been asked for.
struct RankBoardData {
  int rank_type = 0;  // a key of `RankConfig`, if the leaderboards' own screen shows it
  std::vector<RankEntryData> data;
  RankEntryData my_rank_data;             // a player without a rank stands behind all others
  std::optional<std::int64_t> total_len;  // nothing until the server has sent the board
};

/// The leaderboards that any feature has asked for.
class RankDB : public Module {
 public:
  RankDB() { clear(); }
  void clear() override;
  void initRankList(int type, const engine::Value& reply);
  void initMyRank(int type, const engine::Value& reply) { ranks_[type] = reply["rank"].toInt(); }

  /// Those that the leaderboards' screen shows, in their order.
  std::vector<const RankBoardData*> getRankList() const;
  /// Some boards are only for the first days of a server.
  static bool isShowRank(int type);
  /// Null for one that nobody has asked for.
  const RankBoardData* getRankInfoByType(int type) const;
  /// As the server last told it; 0 for none.
  std::int64_t getMyRank(int type) const;
  static std::string getRankName(std::int64_t rank);

 private:
  std::map<int, RankBoardData> boards_;
  std::map<int, std::int64_t> ranks_;
};
