#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "rules/Balloons.h"
#include "ui/theme/ThemeNews.h"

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

/// The bubble game, the rankings of all themed games, and which of them are open.
class BalloonDB {
 public:
  void setOpenList(const engine::Value& ids);
  const std::vector<int>& getOpenList() const { return open_; }

  // --- the player's balloon: as the server told it, and reckoned on from there ---
  void setData(const engine::Value& record);
  const Balloon& getBalloon() const { return balloon_; }
  bool hasStarted() const { return balloon_.kind != 0; }
  void setCurBalloon(int kind) { balloon_ = balloon::begin(kind); }
  void addFullness(std::int64_t amount) { balloon_.fullness += amount; }
  void cutRemainTimes() { --balloon_.times; }
  void setBlast() { balloon_.isBlast = true; }
  /// The balloon's size on the screen, of which the greatest kind reaches 1. Its volume follows the fullness.
  float getScale() const;
  /// The size at which it bursts for certain, and that of half this volume.
  float getBlastScale() const;
  float getSafeScale() const;
  /// How fast the next blow's strength changes, in percent a second.
  double getDialVelo() const;

  /// What it has brought, to be spent in the game's shop.
  std::int64_t getScore() const { return score_; }
  void setScore(std::int64_t score) { score_ = score; }

  /// What players have done of late, the latest first.
  const std::vector<ThemeNews>& getLog() const { return log_.get(); }
  void addLog(const engine::Value& lines) { log_.add(lines); }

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
  Balloon balloon_;
  std::int64_t score_ = 0;
  ThemeLog log_{1, 2};
  std::map<int, ThemeRanking> rankings_;
};
