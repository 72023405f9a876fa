#pragma once

#include <cstdint>

#include "types/Triple.h"

/// What moves a castle on the world map; without it the move has a price.
constexpr int kCastleMoveItem = 10232;

/// For a player who holds so many of them.
Triple priceOfCastleMove(std::int64_t items);
