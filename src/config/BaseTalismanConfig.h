#pragma once

#include "config/BaseTalismanConfigBase.h"
#include "data/tables/Index.h"

/// What the chips of a talisman make.
struct TalismanCombine {
  std::int64_t talisman_tid = 0;
  std::int64_t count = 0;  // of chips
  std::int64_t pos = 0;    // the talisman's slot
};

/// By the chip's item.
extern const Index<std::int64_t, TalismanCombine> TalismanCombineMap;

class BaseTalismanConfigTable : public BaseTalismanConfigBase {
 public:
  static constexpr int MaxStartLv = 10;  // the highest star
  static constexpr int MinStarLv = 1;
  static constexpr int MaxStrengLv = 200;
  static constexpr int UpstarItemId = 10077;
  static constexpr int LevelUpItemId = 10101;

  /// The empty text for a talisman without such a figure.
  std::string ex_spine_ani(Key id) const;
};

extern BaseTalismanConfigTable BaseTalismanConfig;
