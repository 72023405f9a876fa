#pragma once

#include <cstdint>

#include "types/AttrType.h"
#include "types/Triple.h"

/// So many of an item.
inline Triple tools(std::int64_t tid, std::int64_t count = 1) {
  return {E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(tid), static_cast<double>(count)};
}

/// Each sweep costs one, and so does each fight that the player skips.
constexpr int kSweepTicket = 10032;
