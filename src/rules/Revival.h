#pragma once

#include <algorithm>
#include <cmath>

#include "types/AttrType.h"
#include "types/Triple.h"

/// What it costs to rise before one's time, which comes in so many seconds, in a fight against the world
/// boss.
inline Triple priceOfRevival(double seconds) {
  return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, std::max(std::floor(seconds), 0.0)};
}
