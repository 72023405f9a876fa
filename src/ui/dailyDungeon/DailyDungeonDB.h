#pragma once

#include <set>
#include <vector>

#include "engine/core/Value.h"

/// What the server counts of a daily dungeon.
struct DailyDupInfo {
  DailyDupInfo() = default;
  explicit DailyDupInfo(const engine::Value& entry);

  int id = 0;
  int left_time = 0;  // challenges left today
  int buy_time = 0;   // challenges bought today
  int thru_num = 0;   // difficulties passed
};

/// The daily dungeons that are open to the player, and how far he has come there. It belongs to
/// `DailyDungeonCom`.
class DailyDungeonDB {
 public:
  void clear() { *this = {}; }

  void setDupLst(const engine::Value& entries);
  /// Those that are open today by the timetable.
  void setTmrLst(const engine::Value& ids);
  /// A dungeon that isn't in the list stays closed.
  void updateData(const engine::Value& entry);

  const std::vector<DailyDupInfo>& getDupLst() const { return dungeons_; }
  bool isDupOpen(int dungeon) const { return getDup(dungeon).id != 0; }
  bool isTmrOpen(int dungeon) const { return openByTime_.contains(dungeon); }
  /// One without any challenges for a dungeon that is closed.
  DailyDupInfo getDup(int dungeon) const;

  // --- dungeons in which a difficulty has been passed since their screen last looked ---
  bool checkInNew(int dungeon) const { return advanced_.contains(dungeon); }
  void removeInNew(int dungeon) { advanced_.erase(dungeon); }

 private:
  std::vector<DailyDupInfo> dungeons_;
  std::set<int> openByTime_;
  std::set<int> advanced_;
};
