#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace E_PRODUCT_TYPE {
enum Type {
  DIAMONDS = 1,
  MONTH_CARD = 2,
  WEEK_CARD = 3,
  GIFT = 4,
};
}  // namespace E_PRODUCT_TYPE

/// Something that is sold for real money, a row of `RechargeConfig`. While a store looks the client over, the
/// rows of `IosVerifyRechargeConfig` take their place.
struct Product {
  int id = 0;
  int type = 0;
  std::int64_t rmb = 0;      // its price in yuan
  std::int64_t diamond = 0;  // what it brings
  std::int64_t extra_gold = 0;
  std::int64_t firstextra_gold = 0;  // in place of that with the first purchase
  std::int64_t vip_exp = 0;
  std::string gold_desc;
  std::string icon;  // its path
  int flag_type = 0;
  std::string plat_rechargeid;

  bool isCard() const { return type == E_PRODUCT_TYPE::MONTH_CARD || type == E_PRODUCT_TYPE::WEEK_CARD; }
};

constexpr int kMonthCard = 1;
constexpr int kWeekCard = 2;
/// The `event` of the daily tasks that reward whoever has a card.
constexpr int kCardEvent = 13;

const std::vector<Product>& getProducts(bool inReview);
/// Null for an unknown one.
const Product* findProduct(int id, bool inReview = false);
