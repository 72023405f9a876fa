#pragma once

namespace server {

/// What a player has bought for a month of favours.
struct MonthCard {
  double end = 0;  // until when it is in force

  bool isActive(double now) const { return now < end; }
};

}  // namespace server
