/*
 * Holds the daily dungeons as the server last told them: the lists are replaced as a whole, while
 * an update overwrites one entry.
 */
#include "ui/dailyDungeon/DailyDungeonDB.h"

#include <algorithm>

using engine::Value;

DailyDupInfo::DailyDupInfo(const Value& entry)
    : id(entry["id"].toInt<int>()),
      left_time(entry["left_time"].toInt<int>()),
      buy_time(entry["buy_time"].toInt<int>()),
      thru_num(entry["thru_num"].toInt<int>()) {}

void DailyDungeonDB::setDupLst(const Value& entries) {
  dungeons_.clear();
  for (const Value& entry : entries.items()) dungeons_.emplace_back(entry);
}

void DailyDungeonDB::setTmrLst(const Value& ids) {
  openByTime_.clear();
  for (const Value& id : ids.items()) openByTime_.insert(id.toInt<int>());
}

void DailyDungeonDB::updateData(const Value& entry) {
  const DailyDupInfo now(entry);
  const auto found = std::ranges::find(dungeons_, now.id, &DailyDupInfo::id);
  // An update changes only dungeons already in the list; one with an unknown id is dropped.
  if (found == dungeons_.end()) return;
  // Has to be compared before the entry is overwritten, which loses the old thru_num. A change
  // from 3 to 4 marks the dungeon; an update of left_time alone does not.
  if (found->thru_num != now.thru_num) advanced_.insert(now.id);
  *found = now;
}

// Returns a copy, which stays valid when setDupLst() clears the list, and a default entry for an
// unknown dungeon.
DailyDupInfo DailyDungeonDB::getDup(int dungeon) const {
  const auto found = std::ranges::find(dungeons_, dungeon, &DailyDupInfo::id);
  return found == dungeons_.end() ? DailyDupInfo() : *found;
}
