#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "types/Triple.h"
#include "ui/shop/RandomShops.h"

struct ShopConfigRow;
namespace engine {
class Value;
}

/// Goods as a shop sells them now.
struct ShopGoodsData {
  const ShopConfigRow* row = nullptr;  // null for unknown goods
  std::int64_t cur_value = 0;          // how often they have been bought
  std::int64_t max_value = 0;          // how often they can be
  bool isCanBuy = true;
  std::int64_t d_buy_times = 0;             // purchases that have raised the price
  std::vector<Triple> discount_price = {};  // of the next purchase
  std::int64_t count = 0;                   // of the item that one purchase brings
  double start_time = 0;                    // of the sale; 0 for always
  double end_time = 0;

  bool isOnSale(double now) const {
    return start_time == 0 || end_time == 0 || (start_time <= now && now <= end_time);
  }
  /// What one purchase brings.
  Triple getThing() const;
  /// What the next purchase costs, compared with the full price.
  double getDiscount() const;
};

/// The goods of the shops.
class ShopDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  ShopGoodsData getShopItemDataById(int goods) const;
  /// How often a player of this VIP level can buy it.
  static std::int64_t getLimitMaxValueByVip(int goods, std::int64_t vip);
  /// What the player may see of a page: first what he can buy.
  std::vector<ShopGoodsData> getShopListByPage(int page, std::optional<int> subPage = {}) const;
  bool isShow(const ShopGoodsData& goods) const;
  /// So many of a page he could buy.
  int getShopCanBuyNumByPage(int page) const;

  /// The days since the server was opened, from 1.
  int getOpenDate() const { return open_date_; }
  void setOpenDate(int day) { open_date_ = day; }

  /// The shops whose goods the server draws.
  RandomShops& random() { return random_; }
  /// Whether a random shop has new goods that the player hasn't looked at.
  bool getCheckRandomRed() const;
  void setCheckRandomRed(bool isRed);

 private:
  struct Purchases {
    std::int64_t own = 0;
    std::int64_t ofAll = 0;     // players of the server
    std::int64_t forPrice = 0;  // which rises with them
  };
  std::map<int, Purchases> purchases_;  // by goods; of those that the server counts
  RandomShops random_;
  int open_date_ = 1;
  bool is_normal_check_ = false;
};
