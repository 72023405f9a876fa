#pragma once

#include <cstdint>

#include "server/Days.h"
#include "server/Kept.h"

namespace server {

/// Favours that a player has bought for some time.
struct Card {
  double end = -1;  // until when it is in force; -1 for never bought
  int times = 0;

  bool isActive(double now) const { return now < end; }
  /// Whether it is in force for some of the day.
  bool isActiveOn(std::int64_t day) const { return isActive(startOf(day)); }
};
struct MonthCard : Card {};
KEPT(MonthCard, end, times)
struct WeekCard : Card {};
KEPT(WeekCard, end, times)

}  // namespace server
