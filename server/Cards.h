#pragma once

#include <cstdint>

#include "server/Kept.h"

namespace server {

/// Favours that a player has bought for some time.
struct Card {
  double end = -1;  // until when it is in force; -1 for never bought
  int times = 0;

  bool isActive(double now) const { return now < end; }
  /// Whether it is in force for some of the day, as `GameServer::today` counts them.
  bool isActiveOn(std::int64_t day) const { return isActive(static_cast<double>(day * 86400 - 8 * 3600)); }
};
struct MonthCard : Card {};
KEPT(MonthCard, end, times)
struct WeekCard : Card {};
KEPT(WeekCard, end, times)

}  // namespace server
