/*
 * Divides the stages into main and hard ones and derives id lists and chapter lists from the
 * table's rows. The chapter lists hold pointers to the rows, which the search for a stage's place
 * relies on.
 */
#include "config/DungeonConfig.h"

#include <algorithm>

namespace {

using Row = DungeonConfigRow;
using Ids = std::vector<std::int64_t>;

constexpr int kMainStage = 1;
constexpr int kHardStage = 4;
// A main stage needs an id below this as well as the type: 1499 can be one, 1500 can't.
constexpr int kEndOfMainStages = 1500;

bool isMainStage(const Row& row) { return row.type == kMainStage && row.id < kEndOfMainStages; }
bool isHardStage(const Row& row) { return row.type == kHardStage; }

Ids idsFromLast(bool (*belongs)(const Row&)) {
  Ids ids;
  for (const Row& row : DungeonConfig.getRows()) {
    if (belongs(row)) ids.push_back(row.id);
  }
  std::reverse(ids.begin(), ids.end());
  return ids;
}

}  // namespace

const Index<std::int64_t, std::vector<const Row*>> DungeonChapMap([] {
  std::map<std::int64_t, std::vector<const Row*>> chapters;
  for (const Row& row : DungeonConfig.getRows()) {
    if (isMainStage(row)) chapters[row.chapter].push_back(&row);
  }
  return chapters;
});

const Ids& DungeonConfigTable::getNormalIds() const {
  static const Derived<Ids> ids([] { return idsFromLast(isMainStage); });
  return *ids;
}

const Ids& DungeonConfigTable::getHardIds() const {
  static const Derived<Ids> ids([] { return idsFromLast(isHardStage); });
  return *ids;
}

int DungeonConfigTable::findDupIdxInChap(Key id) const {
  const Row* row = find(id);
  if (!row) return 0;
  const auto& chapter = DungeonChapMap[row->chapter];
  // Compares addresses, not ids. A hard stage finds its chapter's list but isn't in it, so it gets
  // 0; the third main stage is at offset 2 and gets 3.
  const auto place = std::find(chapter.begin(), chapter.end(), row);
  return place == chapter.end() ? 0 : static_cast<int>(place - chapter.begin()) + 1;
}
