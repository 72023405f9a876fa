#pragma once

#include <cstdint>

// What teams do on the world map while nobody looks. The local server reckons it so, and the client shows it
// in between its messages. Times are seconds since the epoch, and tiles go by their key.

/// Seconds from one tile to another. `factor` is what technologies make of a march's time.
double calcMarchTime(int from, int to, double factor);

/// How much of the way a march has behind it, from 0 to 1. One that takes no time has arrived.
double calcMarchShare(double start, double end, double now);

/// What screens tell of something that takes so many seconds.
struct TimeProgress {
  double nTime = 0;         // left: never below 1, as it isn't over before the server says so
  double nPassTime = 0;     // never more than there are
  double fPassPerCent = 0;  // 0 to 100
};
TimeProgress calcTimeProgress(double total, double left);
/// Of a march, or an attack that is on its way: counts whole seconds.
TimeProgress calcMarchProgress(double start, double end, double now);

/// Precious mines yield more with every minute, up to a limit. How much an hour on average, over such a time.
double calcPreciousSpeed(int mine, double seconds);

/// A team that gathers at a mine.
struct Gathering {
  double start_time = 0;
  double end_time = 0;
  double speed = 0;       // an hour
  std::int64_t owns = 0;  // what it had when it began
  int mine = 0;           // a row of `WorldMineConfig`

  /// What it has in the end.
  std::int64_t getTotal() const;
  std::int64_t getAmount(double now) const;
};
