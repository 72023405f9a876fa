#pragma once

#include <optional>
#include <vector>

#include "engine/core/Value.h"
#include "types/Triple.h"

/// What the server counts of a hard stage.
struct HardDup {
  explicit HardDup(int stage) : id(stage) {}
  explicit HardDup(const engine::Value& entry);

  int id;
  int beat_time = 0;   // attempts used today
  int reset_time = 0;  // resets bought today
  bool thru = false;   // it has been passed
};

/// How far the player has come in the main and the hard dungeon, and what waits for him there. It belongs to
/// `DungeonCom`, which others ask for it.
class DungeonDB {
 public:
  void clear() { *this = {}; }

  // --- the main dungeon ---
  void setData(const engine::Value& record);
  /// A stage has been won: it runs idle from now on, and is the last one beaten.
  void setHandUpId(int stage);
  void appendBeatId(int stage);
  /// The last stage that was beaten, 0 for none; 1 before the server has told.
  int getBeatId() const { return record_ ? record_->beat_id : 1; }
  /// The stage of quick fights; 0 before the server has told.
  int getCurSectionId() const;
  /// The stage to fight next, or the last one at the end of the road.
  int getSectionId() const;
  /// The stage that the HUD names.
  int getShowId() const;

  // --- quick fights ---
  /// How many a day; those left today, none before the server has told.
  int getQuickTimes() const;
  int getQFTimes() const;
  /// What the next one costs.
  const std::vector<Triple>& getQuickFightCost() const;
  /// Whether the next one can be made now.
  bool getQuickFightRed() const;

  // --- what gathers while the player is away ---
  void setOfflineHandupData(const engine::Value& record);
  const std::vector<Triple>& getOfflineReward() const { return idleGains_; }
  /// Seconds since it was last taken.
  double getElapsedTime() const;

  /// Battles lost, for guides.
  void setLoseNum(int count) { losses_ = count; }
  int getLoseNum() const { return losses_; }

  // --- the chapter whose opening this device has shown last ---
  int getOpenChapId() const;
  void setOpenChapId(int chapter);

  // --- hard stages, which are numbered from 200001 ---
  static constexpr int kNoHardDup = 200000;
  /// The list gets rows for those that nobody has tried yet, the last one locked.
  void setHardDupList(const engine::Value& entries);
  void refreshHardDup(const engine::Value& entry);
  /// The attempts of a stage are full again.
  void refreshHardDupTimes(int stage);
  const std::vector<HardDup>& getHardDupList() const { return hardDups_; }
  bool isPassHardDup(int stage) const { return getHardDup(stage).thru; }
  int getHardDupTimes(int stage) const { return getHardDup(stage).beat_time; }
  int getResetTimes(int stage) const { return getHardDup(stage).reset_time; }
  int getMaxPassHardDup() const;
  bool checkHardDupOpen(int stage) const;

 private:
  struct Record {
    int beat_id;
    int handupStage;
    int q_times;  // quick fights made today
  };
  HardDup* findHardDup(int stage);
  /// One without any attempts for those that aren't in the list.
  HardDup getHardDup(int stage) const;

  std::optional<Record> record_;
  std::optional<double> idleSince_;
  std::vector<Triple> idleGains_;
  int losses_ = 0;
  mutable std::optional<int> openChapter_;
  std::vector<HardDup> hardDups_;
};
