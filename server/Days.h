#pragma once

#include <cstdint>

namespace server {

// Days and weeks are numbered from the epoch on. A day begins at 0 h in UTC+8, a week on Monday.

constexpr std::int64_t dayOf(double time) { return static_cast<std::int64_t>(time + 8 * 3600) / 86400; }
constexpr double startOf(std::int64_t day) { return static_cast<double>(day) * 86400 - 8 * 3600; }

constexpr std::int64_t weekOf(std::int64_t day) { return (day + 3) / 7; }
constexpr std::int64_t firstDayOf(std::int64_t week) { return week * 7 - 3; }

}  // namespace server
