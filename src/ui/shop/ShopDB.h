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
  ShopItemData getShopItemDataById(int /*goods*/) const { NOT_BUILT({}); }
};
