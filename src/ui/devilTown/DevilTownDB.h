#pragma once

#include <algorithm>
#include <cstdint>
#include <vector>

#include "engine/core/Value.h"
#include "types/Triple.h"

/// How far the player has come in the halls of the devil town, and his run through one of them.
struct DevilTownData {
  DevilTownData() = default;
  explicit DevilTownData(const engine::Value& record);

  int eli_dup_id = 0;         // the hall of the run, a key of `EliteDupConfig`; 0 when there is none
  int dup_id = 0;             // its stage that comes next
  std::vector<int> beat_id;   // the halls that have been cleared
  std::vector<int> enter_id;  // those that have been entered
  int left_time = 0;          // challenges left today
  // One pool of HP lasts the player for the whole run.
  std::int64_t hp_max = 0;
  std::int64_t hp_left = 0;
  std::int64_t mon_hp_max = 0;  // of the monsters in the next stage
  std::int64_t mon_hp_left = 0;
};

/// One of the things that can be won by turning cards.
struct ExtraAward {
  Triple award;
  int place = 0;  // of the card that shows it, from 1; 0 while it lies face down
};

/// What the server says of the devil town. It belongs to `DevilTownCom`.
class DevilTownDB {
 public:
  void clear() { *this = {}; }

  void setDupData(const engine::Value& record) { data_ = DevilTownData(record); }
  const DevilTownData& getDupData() const { return data_; }

  // --- the run ---
  /// Begins at the hall's first stage. 0 ends the run.
  void setEliDupId(int hall);
  /// The stage has been challenged. A run only goes on: news of a stage that lies behind changes nothing.
  void setDupId(int stage);
  /// The place of the stage in the hall's list, from 1; 0 when it isn't there.
  static int getPlace(int hall, int stage);
  /// The server has ended the run, and the run's screen hasn't seen to it yet.
  bool getStateEnd() const { return hasEnded_; }
  void setStateEnd(bool hasEnded) { hasEnded_ = hasEnded; }

  // --- halls ---
  void onChallenge(int hall);
  bool isEntered(int hall) const;
  bool isPass(int hall) const;
  bool isBeaten(int hall) const { return std::ranges::count(data_.beat_id, hall) > 0; }
  bool isBrandNew() const { return data_.enter_id.empty() && data_.beat_id.empty(); }

  // --- cards ---
  /// From a record that has them as "awards" or "draw_awards". Without either nothing changes.
  void setExtraAwards(const engine::Value& record);
  const std::vector<ExtraAward>& getExtraAwards() const { return extraAwards_; }
  void clearExtraAwards() { extraAwards_.clear(); }

 private:
  DevilTownData data_;
  bool hasEnded_ = false;
  std::vector<ExtraAward> extraAwards_;
};
