#include "ui/shop/ShopDB.h"

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/tables/Steps.h"
#include "rules/ShopLimit.h"
#include "ui/role/PlayerDB.h"

using engine::Value;

static const GameModule gameModule("ui.shop.ShopDB", &GameClass::shopDB);

/// Names only what has changed.
void ShopDB::onProtocol(int command, const Value& data) {
  constexpr int kGoods = 14001;
  if (command != kGoods) return;
  for (const Value& entry : data["info"].items()) {
    purchases_[entry["id"].toInt<int>()] = {.own = entry["buy_times"].toInt(),
                                            .ofAll = entry["s_buy_times"].toInt(),
                                            .forPrice = entry["d_buy_times"].toInt()};
  }
}

ShopItemData ShopDB::getShopItemDataById(int goods) const {
  const auto* row = ShopConfig.find(goods);
  if (!row) return {.isCanBuy = false};
  const auto found = purchases_.find(goods);
  const Purchases purchases = found == purchases_.end() ? Purchases() : found->second;
  ShopItemData item{.cur_value = isSharedByAll(*row) ? purchases.ofAll : purchases.own,
                    .max_value = getLimitMaxValueByVip(goods, Game->playerDB->getVip())};
  item.isCanBuy = row->reset_type == 0 || item.cur_value < item.max_value;
  if (!row->discount_price.empty()) {
    item.discount_price = {stepOf(row->discount_price, purchases.forPrice + 1)};
  }
  return item;
}

std::int64_t ShopDB::getLimitMaxValueByVip(int goods, std::int64_t vip) {
  return limitOf(*ShopConfig.find(goods), vip);
}
