#pragma once

#include <cstdint>
#include <optional>

/// How tables say when something is open.
namespace E_TIME_TYPE {
enum Type {
  FOREVER = 0,
  STAMPS = 1,
  SERVER_DAYS = 2,  // days since the server opened, the first being 1; the last one counts in full
  EACH_ITEM = 3,    // each item ends on its own
};
}  // namespace E_TIME_TYPE

/// From one server time to another, which is no longer part of it.
struct Period {
  double start = 0;
  double end = 0;

  bool contains(double now) const { return start <= now && now < end; }
};

/// Nothing for what is always open or has no times of its own.
std::optional<Period> periodOf(std::int64_t timeType, std::int64_t start, std::int64_t end,
                               double serverOpenTime);
