#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "rules/Fishing.h"
#include "ui/theme/ThemeNews.h"

/// Where a round of fishing stands.
namespace E_FISHING_STATE {
enum Type { IDLE = 1, BAIT = 2, HOOKED = 3, LANDED = 4, BROKEN = 5 };
}  // namespace E_FISHING_STATE

/// What a round has brought, in words.
struct FishingSettle {
  std::string fishName;
  std::string weight;
  std::int64_t score = 0;
  std::vector<Triple> award;
};

/// The player's round of fishing, as the server told it and reckoned on from there, and the news from the
/// water.
class FishingDB {
 public:
  /// The record of the server takes the place of all this.
  void setData(const engine::Value& record);

  /// Begins a round with this bait; the server hears of it with the cast.
  void setBaitId(int bait);
  int getBaitId() const { return round_.bait; }
  /// One of `E_FISHING_STATE`.
  int getState() const { return state_; }
  /// Only the award is left to take.
  bool isOver() const { return state_ == E_FISHING_STATE::LANDED || state_ == E_FISHING_STATE::BROKEN; }
  const FishingRound& getRound() const { return round_; }
  int getRemainTimes() const { return round_.times; }
  int getTotalTimes() const;

  /// The cast was worth so much, and something has bitten; 0 for nothing.
  void setFish(int fish, int score);
  void pull(int strength);
  void breakLine();
  void end();

  std::string getSpeakContent() const;
  FishingSettle getSettleData() const;

  const std::vector<ThemeNews>& getLog() const { return log_.get(); }
  void addLog(const engine::Value& lines) { log_.add(lines); }

 private:
  FishingRound round_;
  int state_ = E_FISHING_STATE::IDLE;
  ThemeLog log_{3, 5};
};
