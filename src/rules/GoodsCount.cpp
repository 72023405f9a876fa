/*
 * Takes the goods' own number with the card's factor, or for goods by realm a share of the realm's
 * base, and rounds up last.
 */
#include "rules/GoodsCount.h"

#include <cmath>

#include "config/DhConfig.h"
#include "config/ShopConfig.h"
#include "rules/CardFavours.h"
#include "types/AttrType.h"

std::int64_t getGoodsCount(const ShopConfigRow& goods, std::int64_t realm, bool hasMonthCard) {
  constexpr int kByRealm = 1;
  constexpr double kWhole = 10000;
  const double factor = getCardBonus(hasMonthCard && goods.mark == 1);
  double count = factor * static_cast<double>(goods.num);
  if (goods.shop_type == kByRealm) {
    const auto* const row = DhConfig.find(realm);
    const std::int64_t currency = goods.shop_args.size() > 2 ? goods.shop_args[2] : 0;
    std::int64_t base = 0;
    if (row && currency == E_CURRENCY_ATTR::SILVER) base = row->shop_silver;
    if (row && currency == E_CURRENCY_ATTR::SEYEN) base = row->shop_seyen;
    // A base of 1000 with num 5000 and a factor of 1 gives 1500.
    count = static_cast<double>(base) * (static_cast<double>(goods.num) / kWhole + factor);
  }
  constexpr double kNoise = 1e6;
  // Rounding to six decimals first keeps a tiny floating-point excess over 3 from becoming 4.
  return static_cast<std::int64_t>(std::ceil(std::round(count * kNoise) / kNoise));
}
