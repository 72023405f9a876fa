#pragma once

#include <cstdint>

struct ShopConfigRow;

/// How often goods can be bought; 0 for as often as the player likes.
namespace E_SHOP_LIMIT_TYPE {
enum Type {
  PERSONAL_DAILY = 1,
  PERSONAL_FOREVER = 2,
  SERVER_DAILY = 3,
  SERVER_FOREVER = 4,
  PERSONAL_WEEKLY_LIMIT = 5,
};
}  // namespace E_SHOP_LIMIT_TYPE

/// Whether all players of a server buy from one stock.
bool isSharedByAll(const ShopConfigRow& goods);

/// How many there are for a player of this VIP level, or for all.
std::int64_t limitOf(const ShopConfigRow& goods, std::int64_t vip);
