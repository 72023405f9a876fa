#pragma once

#include <string>

struct ShopGoodsData;

/// Whether the player may buy goods at all, and what he lacks.
struct BuyCheck {
  bool passes = true;
  std::string condition;  // as the goods show it
  std::string tip;        // as he is told; none while the shop itself is closed
};
BuyCheck checkShopCanBuy(const ShopGoodsData& goods);
