#pragma once

#include <vector>

#include "Module.h"
#include "NotBuilt.h"
#include "types/Triple.h"

/// What a shop sells now.
struct ShopItemData {
  std::vector<Triple> discount_price;
};

/// The goods of the shops.
class ShopDB : public Module {
 public:
  /// Whether the random shop has new goods that the player hasn't looked at.
  bool getCheckRandomRed() const { NOT_BUILT({}); }
  ShopItemData getShopItemDataById(int /*goods*/) const { NOT_BUILT({}); }
};
