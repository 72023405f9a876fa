#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/ShopType.h"

struct RandomShopGoodsData;
struct Triple;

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

  void reqShopData(Done done = {}) { request(Cmd::shop_goods, {0}, std::move(done)); }
  /// What is sold out isn't asked for. The callback also hears of a refusal.
  void reqToBuyShopItem(int goods, int count = 1, Done done = {});
  /// Draws the goods of a page anew.
  void reqToRefreshShop(int page) { request(Cmd::shop_refresh, {page}); }

  // --- the random shops, by `RandomShops::Kind` ---
  void reqToGetRandomShopData(int kind, Done done = {}) {
    request(Cmd::random_shop, {0, kind}, std::move(done));
  }
  void reqToRefreshRandomTime(int kind) { request(Cmd::random_shop, {1, kind}); }
  void reqToBuyRandomShopItem(const RandomShopGoodsData& goods, int kind);
  /// Which grades of companions the player wishes for. The callback only hears success.
  void reqRandomShopSelect(const std::vector<int>& wishes, int kind, const engine::Callback& done);

  // --- buying ---
  /// Whether the player can still buy it; if not, he is told when or how.
  static bool checkIsLeft(int goods);
  /// The way from a tap on goods to the purchase: one, or as many as the player chooses.
  void onBtnBuyClicked(int goods);
  /// Asks before a purchase, unless the player has silenced it for today in any shop.
  void askToBuy(const engine::Object* owner, const std::function<Triple()>& cost,
                const std::function<void()>& buy);
  /// Offers further attempts, which the shop sells for another feature.
  void openBuyModelView(int goods, int count, const engine::Handler<std::string(const ShopOffer&)>& question,
                        const Done& done = {});

  // --- screens; shops are an `E_SHOP_TYPE` ---
  void openShopUI(int shop = E_SHOP_TYPE::COMMON_SHOP);
  /// One shop by itself.
  void openComShopUI(int shop);
  void openBatchBuyUI(int goods);
  void openShopSelectUI(int kind);
};
