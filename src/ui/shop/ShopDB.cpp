#include "ui/shop/ShopDB.h"

#include "GameClass.h"
#include "config/ShopConfig.h"
#include "data/tables/Steps.h"
#include "ui/role/PlayerDB.h"
#include "ui/shop/ShopCom.h"

using engine::Value;

static const GameModule gameModule("ui.shop.ShopDB", &GameClass::shopDB);

namespace {

bool isSharedByAll(std::int64_t limit) {
  return limit == E_SHOP_LIMIT_TYPE::SERVER_DAILY || limit == E_SHOP_LIMIT_TYPE::SERVER_FOREVER;
}

}  // namespace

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
  ShopItemData item{.cur_value = isSharedByAll(row->reset_type) ? purchases.ofAll : purchases.own,
                    .max_value = getLimitMaxValueByVip(goods, Game->playerDB->getVip())};
  item.isCanBuy = row->reset_type == 0 || item.cur_value < item.max_value;
  if (!row->discount_price.empty()) {
    item.discount_price = {stepOf(row->discount_price, purchases.forPrice + 1)};
  }
  return item;
}

std::int64_t ShopDB::getLimitMaxValueByVip(int goods, std::int64_t vip) {
  const auto& row = *ShopConfig.find(goods);
  if (isSharedByAll(row.reset_type)) return row.server_times;
  std::int64_t most = row.person_times;
  const bool risesWithVip = row.reset_type == E_SHOP_LIMIT_TYPE::PERSONAL_DAILY ||
                            row.reset_type == E_SHOP_LIMIT_TYPE::PERSONAL_WEEKLY_LIMIT;
  if (!risesWithVip) return most;
  for (const auto& [level, more] : row.vip_add_times) {
    if (level <= vip) most = row.person_times + more;
  }
  return most;
}
