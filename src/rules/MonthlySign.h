#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

/// The monthly sign-in: a reward for each day of a month, from lists that follow the server's age. Months are
/// those of UTC+8, as game days are. All times are the server's.
namespace monthly_sign {

/// A number that grows by 1 with each month.
std::int64_t monthOf(double now);
/// What each day of the month now brings.
std::vector<std::vector<Triple>> awardsOf(double serverOpenTime, double now);

}  // namespace monthly_sign
