#pragma once

#include <vector>

#include "Module.h"

struct LingbaoExchangeConfigRow;

/// How the items that companions are recruited for are exchanged with each other.
class WardsDB : public Module {
 public:
  enum Direction {
    LOW_TO_HIGH = 1,  // several of a grade for one of the next
    HIGH_TO_LOW = 2,  // one for several
  };

  static std::vector<const LingbaoExchangeConfigRow*> getLBList(int direction);
  /// Null when the item can't be exchanged that way.
  static const LingbaoExchangeConfigRow* getLBData(int material, int direction);
};
