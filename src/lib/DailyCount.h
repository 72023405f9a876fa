#pragma once

#include <cstdint>

#include "lib/TimeEx.h"

/// What the server has counted on a game day. It begins at 0 with the next, of which the server needn't tell.
class DailyCount {
 public:
  DailyCount& operator=(std::int64_t count) {
    count_ = count;
    day_ = TimeUtil->getZeroTime();
    return *this;
  }
  std::int64_t get() const { return day_ == TimeUtil->getZeroTime() ? count_ : 0; }

 private:
  std::int64_t count_ = 0;
  double day_ = 0;
};
