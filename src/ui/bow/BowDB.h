#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/BoxState.h"
#include "types/SystemFuncType.h"
#include "types/Triple.h"
#include "ui/bow/BowRecords.h"

/// The arenas.
class BowDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- the ladder ---
  const BowData& getBowData() const { return season_; }
  std::int64_t getLastRankScore() const { return lastRank_.score; }
  /// Of today's award for the grade.
  BoxState getLastRankAwardState() const { return lastRank_.award_info; }
  /// The highest grade that a score reaches, a key of `BowSectionConfig`.
  static int getGrade(std::int64_t score);
  int getCurGrade() const { return getGrade(getLastRankScore()); }
  /// By how much the season raises a companion's attributes.
  double getAttendantFac(int companion) const;
  /// Nothing when there is no opponent.
  const std::optional<MatchData>& getMatchData() const { return match_; }
  void clearMatchData() { match_.reset(); }

  // --- the rank arena ---
  const std::vector<BowSsData>& getBowSsList() const { return list_; }
  /// 0 for no place.
  int getBowSsMyRank() const { return place_; }
  /// The place in words, or that the player has none.
  std::string getBowSsRankStr() const;
  /// What a sweep brings somebody at the player's place.
  std::vector<Triple> getRankAward() const;
  /// The player whose lineup was asked for last, for `enemyPlayer`.
  const engine::Value& getBowSsOtherData() const { return other_; }
  /// Whether somebody at that place can be swept, and whether the player can do it; he is told why not.
  bool isBowssWipeOpen(int place) const;
  static bool checkCanUseWipe();

  // --- battles ---
  /// The newest first.
  std::vector<BowRecord> getBowRecord(Arena arena) const;

  // --- what the player calls out ---
  int getMySloganId() const { return sloganId_; }
  /// Words of his own, which need not be.
  const std::string& getMySloganContent() const { return sloganWords_; }

  // --- what waits for him ---
  /// Fights that he can still have on the ladder, in the rank arena, and in all arenas.
  static std::int64_t getBowRedNum();
  static std::int64_t getBowSsRedNum();
  static std::int64_t getBowTotalLeftTimes();
  /// Whether the lineup that defends the player has room for more; by an `E_SYSTEM_TYPE`.
  static bool checkDeployTotalRed(int system = E_SYSTEM_TYPE::BOW_SS);
  /// He has been attacked in the rank arena since he last looked at its battles.
  bool getBowSsRecordRed() const { return reds_.hasNewRecord; }
  void clearBowSsRecordRed() { reds_.hasNewRecord = false; }
  /// The arena's shop has more for him than ever before.
  void checkBowSsShopRed();
  bool getBowSsShopRed() const { return reds_.hasNewGoods; }
  void clearBowSsShopRed() { reds_.hasNewGoods = false; }
  /// He has lost points as a defender on the ladder. A loss that he has seen on this device stays seen.
  bool bowDefLoseRed() const { return reds_.hasLost; }
  void resetBowDefLoseRed();

 private:
  void initBowRecord(const engine::Value& data);
  void initBowSsList(const engine::Value& data);
  void noteNewRecords();
  void recordBowDefLoseTime(double time);

  BowData season_;
  LastRankData lastRank_;
  std::optional<MatchData> match_;
  std::vector<BowRecord> records_;
  std::vector<BowSsData> list_;
  int place_ = 0;
  engine::Value other_;
  int sloganId_ = 1;
  std::string sloganWords_;
  struct Reds {
    bool hasNewRecord = false;
    double newestRecord = 0;
    bool hasNewGoods = false;
    int mostGoods = 0;
    bool hasLost = false;
  };
  Reds reds_;
};
