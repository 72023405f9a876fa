#pragma once

#include <cstdint>
#include <string>

#include "NotBuilt.h"
#include "data/BaseCom.h"

/// The shops. But for the last three they are also the pages of their goods.
namespace E_SHOP_TYPE {
enum Type {
  COMMON_SHOP = 1,
  TOOL_SHOP = 2,
  RANDOM = 3,
  BOW = 4,
  DEVILTOWN = 5,
  LEAGUE = 6,
  BALLON = 7,
  FISH_TRAVEL = 8,
  FISHING = 9,
  LUNDAO = 10,
  RANDOM_TAL = 21,
  SCORE = 100,           // the tab of the shops that take scores
  STERY_ALL = 101,       // the tab of the random shops
  SLG_CAVE_SHOP = 1000,  // the cave's id is added to it
};
}  // namespace E_SHOP_TYPE

/// Further attempts at something, for the question whether to buy them.
struct ShopOffer {
  std::string price;
  int count;  // of attempts
  int vip;
  std::int64_t left;  // purchases
  std::int64_t limit;
};

/// The shops' controller.
class ShopCom : public BaseCom {
 public:
  ShopCom();

  void reqShopData(Done done = {}) { request(14001, {0}, std::move(done)); }
  /// What is sold out isn't asked for. The callback also hears of a refusal.
  static constexpr int kBuy = 14000;
  void reqToBuyShopItem(int goods, int count = 1, Done done = {});
  /// Offers further attempts, which the shop sells for another feature.
  void openBuyModelView(int goods, int count, const engine::Handler<std::string(const ShopOffer&)>& question,
                        const Done& done = {});

  void openShopUI(int /*shop*/) { NOT_BUILT(); }
  /// The shops that have a screen of their own.
  void openComShopUI(int /*shop*/) { NOT_BUILT(); }
};
