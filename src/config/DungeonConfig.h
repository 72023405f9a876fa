#pragma once

#include "config/DungeonConfigBase.h"
#include "data/tables/Index.h"

/// The main stages of each chapter, in order.
extern const Index<std::int64_t, std::vector<const DungeonConfigRow*>> DungeonChapMap;

class DungeonConfigTable : public DungeonConfigBase {
 public:
  /// The main stages, from the last to the first.
  const std::vector<Key>& getNormalIds() const;
  /// The hard stages, from the last to the first.
  const std::vector<Key>& getHardIds() const;
  /// The place of a main stage in its chapter, from 1; 0 for every other stage.
  int findDupIdxInChap(Key id) const;
};

extern DungeonConfigTable DungeonConfig;
