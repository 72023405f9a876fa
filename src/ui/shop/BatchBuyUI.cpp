/*
 * A dialog for buying several of one item, built on `HowManyUI`, which keeps the count. When the
 * count changes, `onCount` shows the total price and whether the player can pay; `confirm` hands
 * the same price to `askToBuy` and sends the order from its callback.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "rules/ShopPrices.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopDB.h"
#include "ui/tool/HowManyUI.h"
#include "ui/tool/Thing.h"

using engine::get;
using engine::Widget;

namespace {

/// Buys several of the same goods, whose price may rise from one to the next.
class BatchBuyUI : public HowManyUI {
 public:
  explicit BatchBuyUI(int goods) : HowManyUI("BatchBuyUI", "ui/shop/batchBuyUI.csb"), id_(goods) {
    const ShopGoodsData data = Game->shopDB->getShopItemDataById(goods);
    showThing(get<Widget>(*root_, "panMain/panItem"), data.getThing());
    const std::int64_t left = data.max_value - data.cur_value;
    // With a limit of 10 and 7 bought, 3 are left, and the count may go up to 3 or `kMostAtOnce`,
    // whichever is less.
    ask(left > 0 ? std::min(left, kMostAtOnce) : kMostAtOnce, 1);
  }

 private:
  Triple getCost() const {
    const ShopGoodsData goods = Game->shopDB->getShopItemDataById(id_);
    // Not simply count times price: what was bought before decides where on the price scale this
    // purchase starts. The goods are looked up anew, so the times bought are current.
    return priceOf(*goods.row, goods.d_buy_times, getCount());
  }

  void onCount() override {
    const Triple cost = getCost();
    Widget& panCost = get<Widget>(*root_, "panMain/panCost");
    addToolAttr(panCost, cost, ItemTap::getWay);
    changeColor(get<engine::Text>(panCost, "txtNum"), colorOfEnough(Game->checkEnough(cost)));
  }

  void confirm() override {
    if (getCount() == 0) return Game->tipMsg("数量不能为0");
    const auto buy = [this] {
      // The dialog closes from the request's callback, not on the tap.
      Game->shopCom->reqToBuyShopItem(id_, getCount(), engine::Callback{this, [this] { destroy(); }});
    };
    Game->shopCom->askToBuy(
        this, [this] { return getCost(); }, buy);
  }

  int id_;
};

}  // namespace

static const ScreenEntry batchBuyUIEntry("ui.shop.BatchBuyUI", "BatchBuyUI",
                                         [] { Game->shopCom->openBatchBuyUI(11007); });

void ShopCom::openBatchBuyUI(int goods) {
  // An unknown id opens nothing, as `getCost` dereferences the config row.
  if (ShopConfig.find(goods)) std::make_shared<BatchBuyUI>(goods)->addToScene();
}
