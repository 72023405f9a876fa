#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

struct ShopConfigRow;

/// So many of the same goods can be bought at once.
constexpr std::int64_t kMostAtOnce = 99;

/// What `count` of the goods cost somebody who has bought `bought` already: the price may rise from one to
/// the next.
Triple priceOf(const ShopConfigRow& goods, std::int64_t bought, std::int64_t count = 1);

/// The goods whose price it has to draw the goods of a page anew, so that they can be bought once more; 0
/// where that isn't possible.
int refreshOf(std::int64_t page);

/// What a random shop takes for new goods: 0 is the common one, 1 that for talismans.
Triple tokensForNewGoods(int shop);
/// What somebody with so many of them pays: they go as far as they go, and gold stands in for the rest.
std::vector<Triple> priceOfNewGoods(int shop, std::int64_t held);
