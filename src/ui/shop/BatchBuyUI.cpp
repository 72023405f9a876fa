#include <algorithm>

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/tables/Steps.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/Tools.h"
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
    constexpr std::int64_t kMost = 99;
    const ShopGoodsData data = Game->shopDB->getShopItemDataById(goods);
    showThing(get<Widget>(*_root, "panMain/panItem"), tools(static_cast<int>(data.row->item_id), data.count));
    const std::int64_t left = data.max_value - data.cur_value;
    ask(left > 0 ? left : kMost, 1);
  }

 private:
  Triple getCost() const {
    const ShopGoodsData goods = Game->shopDB->getShopItemDataById(id_);
    Triple sum = stepOf(goods.row->discount_price, goods.d_buy_times + 1);
    sum.amount = 0;
    for (int i = 1; i <= getCount(); ++i) {
      const Triple step = stepOf(goods.row->discount_price, goods.d_buy_times + i);
      if (step.type == sum.type && step.id == sum.id) sum.amount += step.amount;
    }
    return sum;
  }

  void onCount() override {
    const Triple cost = getCost();
    Widget& panCost = get<Widget>(*_root, "panMain/panCost");
    addToolAttr(panCost, cost, ItemTap::getWay);
    changeColor(get<engine::Text>(panCost, "txtNum"), colorOfEnough(Game->checkEnough(cost)));
  }

  void confirm() override {
    if (getCount() == 0) return Game->tipMsg("数量不能为0");
    const auto buy = [this] {
      Game->shopCom->reqToBuyShopItem(id_, getCount(), engine::Callback{this, [this] { destroy(); }});
    };
    Game->shopCom->askToBuy(
        this, [this] { return getCost(); }, buy);
  }

  int id_;
};

}  // namespace

static const ScreenEntry screenEntry("ui.shop.BatchBuyUI", "BatchBuyUI",
                                     [] { Game->shopCom->openBatchBuyUI(11007); });

void ShopCom::openBatchBuyUI(int goods) {
  if (ShopConfig.find(goods)) std::make_shared<BatchBuyUI>(goods)->addToScene();
}
