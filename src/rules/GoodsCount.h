#pragma once

#include <cstdint>

struct ShopConfigRow;

/// How many of its thing one purchase brings: silver and essence grow with the player's realm, a key of
/// `DhConfig`, and with a month card some goods bring more.
std::int64_t getGoodsCount(const ShopConfigRow& goods, std::int64_t realm, bool hasMonthCard);
