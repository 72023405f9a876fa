/*
 * Reckons prices in shops: of goods whose price goes by steps, and of new goods in a random shop,
 * where gold makes up for missing tokens.
 */
#include "rules/ShopPrices.h"

#include <algorithm>
#include <cmath>

#include "config/ShopConfig.h"
#include "config/SystemParamConfig.h"
#include "data/tables/Steps.h"
#include "types/AttrType.h"
#include "types/ShopType.h"
#include "types/Tools.h"

Triple priceOf(const ShopConfigRow& goods, std::int64_t bought, std::int64_t count) {
  if (goods.discount_price.empty()) return {};
  Triple sum = stepOf(goods.discount_price, bought + 1);
  // The first step only lends its type and id; the loop counts its amount again.
  sum.amount = 0;
  for (std::int64_t i = 1; i <= count; ++i) {
    // Steps count from 1: after 2 bought, 3 more cost steps 3, 4 and 5.
    const Triple& step = stepOf(goods.discount_price, bought + i);
    if (step.type == sum.type && step.id == sum.id) sum.amount += step.amount;
  }
  return sum;
}

int refreshOf(std::int64_t page) {
  constexpr int kOfLadder = 994;
  constexpr int kOfDevilTown = 995;
  return page == E_SHOP_TYPE::BOW ? kOfLadder : page == E_SHOP_TYPE::DEVILTOWN ? kOfDevilTown : 0;
}

Triple tokensForNewGoods(int shop) {
  constexpr int kToken = 10029;
  if (shop == 0) return triplesOf(SystemParamConfig.value(167)).front();
  return tools(kToken, SystemParamConfig.value(98).toInt(1));
}

std::vector<Triple> priceOfNewGoods(int shop, std::int64_t held) {
  using namespace E_ROLE_ATTR_TYPE;
  constexpr double kWhole = 20;  // in gold
  const Triple price = tokensForNewGoods(shop);
  const double paid = std::clamp(static_cast<double>(held), 0.0, price.amount);
  // Gold covers the missing share of the full price: with 4 of 10 tokens, 6 are missing, which
  // makes 12 gold.
  const double gold = std::ceil((price.amount - paid) * kWhole / price.amount);
  std::vector<Triple> parts;
  if (paid > 0) parts.push_back({price.type, price.id, paid});
  // Parts of 0 are left out, so enough tokens leave no gold to pay.
  if (gold > 0) parts.push_back({ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, gold});
  return parts;
}
