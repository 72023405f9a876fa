#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"

/// A line of a themed ranking: a player and his league, or a league and its leader.
struct ThemeRankEntry {
  std::int64_t rank = 0;
  std::string name;
  std::string nick;  // of the other one; may be empty
  std::int64_t value = 0;
  std::int64_t subvalue = 0;

  bool operator==(const ThemeRankEntry&) const = default;
};

/// One page of a themed ranking, with the lines that concern the player.
struct ThemeRanking {
  std::vector<ThemeRankEntry> info;
  std::vector<ThemeRankEntry> self;
};

/// Which themed games are open, and their rankings.
class BalloonDB {
 public:
  void setOpenList(const engine::Value& ids);
  const std::vector<int>& getOpenList() const { return open_; }

  // --- rankings, by their key in `RankConfig` ---
  void setRankingList(const engine::Value& reply, int type);
  /// The page that came last. It is empty for a ranking that nobody has asked for.
  const ThemeRanking& getRankingList(int type) const;
  /// Where the player stands, or his league. Null when neither is on the ranking.
  const ThemeRankEntry* getOwnEntry(int type) const;
  /// 0 for none.
  std::int64_t getMyRanking(int type) const;

 private:
  std::vector<int> open_;
  std::map<int, ThemeRanking> rankings_;
};
