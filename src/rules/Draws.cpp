/*
 * Looks up prices and limits by step, counted from 1, hence the added one for no paid draws or VIP
 * 0.
 */
#include "rules/Draws.h"

#include <cmath>

#include "config/LuckPoolConfig.h"
#include "data/tables/Steps.h"

Triple getDrawPrice(const LuckPoolConfigRow& pool, int paid, int count, double discount) {
  Triple price = stepOf(pool.draw_price, paid + 1);
  // All draws of a batch pay the price of its first.
  price.amount = std::floor(price.amount * count * (pool.month_effect == 1 ? discount : 1));
  return price;
}

std::int64_t getDrawLimit(const LuckPoolConfigRow& pool, std::int64_t vip) {
  return stepOf(pool.limit, vip + 1);
}
