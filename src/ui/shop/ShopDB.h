#pragma once

#include <cstdint>
#include <map>
#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "types/Triple.h"

namespace engine {
class Value;
}

/// What a shop sells now.
struct ShopItemData {
  std::int64_t cur_value = 0;  // how often it has been bought
  std::int64_t max_value = 0;  // how often it can be
  bool isCanBuy = true;
  std::vector<Triple> discount_price = {};  // of the next purchase
};

/// The goods of the shops.
class ShopDB : public Module {
 public:
  void clear() override { purchases_.clear(); }
  void onProtocol(int command, const engine::Value& data);

  /// Whether the random shop has new goods that the player hasn't looked at.
  bool getCheckRandomRed() const { NOT_BUILT({}); }
  ShopItemData getShopItemDataById(int goods) const;
  /// How often a player of this VIP level can buy it.
  static std::int64_t getLimitMaxValueByVip(int goods, std::int64_t vip);

 private:
  struct Purchases {
    std::int64_t own = 0;
    std::int64_t ofAll = 0;     // players of the server
    std::int64_t forPrice = 0;  // which rises with them
  };
  std::map<int, Purchases> purchases_;  // by goods; of those that the server counts
};
