/*
 * Turns a table's opening times into a period of server time, where they have one.
 */
#include "rules/OpeningTimes.h"

std::optional<Period> periodOf(std::int64_t timeType, std::int64_t start, std::int64_t end,
                               double serverOpenTime) {
  constexpr double kDay = 86400;
  const auto from = static_cast<double>(start);
  const auto to = static_cast<double>(end);
  if (timeType == E_TIME_TYPE::STAMPS) return Period{from, to};
  if (timeType == E_TIME_TYPE::SERVER_DAYS) {
    // Days 1 to 7 run from the opening until exactly 7 days later.
    return Period{serverOpenTime + (from - 1) * kDay, serverOpenTime + to * kDay};
  }
  return {};
}
