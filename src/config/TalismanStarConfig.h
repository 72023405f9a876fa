#pragma once

#include "config/TalismanStarConfigBase.h"

class TalismanStarConfigTable : public TalismanStarConfigBase {
 public:
  /// The talismans that the next star takes, {kind, star, count}: copies of the same one first.
  const std::vector<Triple>& star_cost(Key id) const;
};

extern TalismanStarConfigTable TalismanStarConfig;
