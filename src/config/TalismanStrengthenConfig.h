#pragma once

#include "config/TalismanStrengthenConfigBase.h"
#include "types/RowKey.h"

class TalismanStrengthenConfigTable : public TalismanStrengthenConfigBase {
 public:
  /// What strengthening up to and with this level costs in all.
  std::int64_t streng_cost(int quality, int is_master, int level) const {
    return level < 0 ? 0 : rowOf(rowKey(quality, 10000, rowKey(is_master, 1000, level))).streng_cost;
  }
  /// The same up to the level before.
  std::int64_t pre_streng_cost(int quality, int is_master, int level) const {
    return streng_cost(quality, is_master, level - 1);
  }
};

extern TalismanStrengthenConfigTable TalismanStrengthenConfig;
