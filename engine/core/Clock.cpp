/*
 * Reads the system's clocks as seconds with fractions; CLOCK_BOOTTIME, unlike CLOCK_MONOTONIC on
 * Linux, also counts time spent asleep.
 */
#include "engine/core/Clock.h"

#include <ctime>

namespace engine {
namespace {

double read(clockid_t clock) {
  timespec time{};
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace

double SystemClock::now() const { return read(CLOCK_REALTIME); }

double SystemClock::steady() const { return read(CLOCK_BOOTTIME); }

}  // namespace engine
