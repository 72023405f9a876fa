#pragma once

#include <cstdint>

#include "Module.h"
#include "NotBuilt.h"

/// The arenas.
class BowDB : public Module {
 public:
  /// The score at the last daily grading, 0 for none.
  std::int64_t getLastRankScore() const { NOT_BUILT({}); }
};
