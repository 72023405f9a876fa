/*
 * Tells how many of some goods can be bought, from a stock for the whole server or for each
 * player.
 */
#include "rules/ShopLimit.h"

#include "config/ShopConfig.h"

bool isSharedByAll(const ShopConfigRow& goods) {
  return goods.reset_type == E_SHOP_LIMIT_TYPE::SERVER_DAILY ||
         goods.reset_type == E_SHOP_LIMIT_TYPE::SERVER_FOREVER;
}

std::int64_t limitOf(const ShopConfigRow& goods, std::int64_t vip) {
  if (isSharedByAll(goods)) return goods.server_times;
  std::int64_t most = goods.person_times;
  const bool risesWithVip = goods.reset_type == E_SHOP_LIMIT_TYPE::PERSONAL_DAILY ||
                            goods.reset_type == E_SHOP_LIMIT_TYPE::PERSONAL_WEEKLY_LIMIT;
  if (!risesWithVip) return most;
  for (const auto& [level, more] : goods.vip_add_times) {
    // Steps replace one another: with 5 as the base and steps of 2 and 4 reached, the limit is 9.
    if (level <= vip) most = goods.person_times + more;
  }
  return most;
}
