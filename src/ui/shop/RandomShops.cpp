/*
 * Turns the server's reply about a random shop into goods sorted by place, and answers how often
 * the player may have them redrawn. Reading replaces what was kept for that kind, fills in each
 * entry from the kind's own table and stores the ids in the settings, which is how the next reply
 * is recognised as news. The redraw counts aren't kept here: they are looked up for the kind in
 * the player's data and the recovery and VIP tables.
 */
#include "ui/shop/RandomShops.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/RecoverConfig.h"
#include "config/SteryShopConfig.h"
#include "config/SteryShopTalConfig.h"
#include "config/VipConfig.h"
#include "engine/core/Log.h"
#include "engine/core/Value.h"
#include "types/AttrType.h"
#include "ui/role/PlayerDB.h"
#include "ui/setting/SettingCom.h"

using engine::Value;

namespace {

/// Both tables have the same columns.
template <class Row>
void describe(RandomShopGoodsData& goods, const Row& row) {
  // A place from the server wins; the table's grid is used only when the reply leaves it at 0.
  if (goods.pos == 0) goods.pos = static_cast<int>(row.grid);
  goods.tool_tid = static_cast<int>(row.item_id);
  goods.count = static_cast<int>(row.num);
  goods.price = row.price;
  goods.recommend_type = static_cast<int>(row.recommend_type);
  goods.needsOwner = row.is_can_buy == 1;
}

}  // namespace

bool RandomShops::read(const Value& reply) {
  const auto kind = reply["type"].toInt<int>();
  Shop& shop = shops_[kind];
  // Starting from an empty shop keeps goods and wishes of an earlier reply from mixing with the
  // new ones.
  shop = {};
  shop.used = reply["tdy_used"].toInt();
  for (const Value& wish : reply["select"].items()) shop.wishes.insert(wish.toInt<int>());
  for (const Value& entry : reply["stery_info"].items()) {
    RandomShopGoodsData goods{.id = entry["id"].toInt<int>(),
                              .isOnSale = entry["state"].toInt(1) == 1,
                              .pos = entry["pos"].toInt<int>()};
    if (const auto* common = kind == Common ? SteryShopConfig.find(goods.id) : nullptr) {
      describe(goods, *common);
    } else if (const auto* talisman = kind == Talismans ? SteryShopTalConfig.find(goods.id) : nullptr) {
      describe(goods, *talisman);
    } else {
      // Goods without a row are left out of the list and of the stored ids. A kind other than 0 or
      // 1 has no table, so its entries all end here.
      engine::printRelease("the random shop %d has no goods %d", kind, goods.id);
      continue;
    }
    shop.goods.push_back(std::move(goods));
  }
  // Stable, so goods that share a place keep the server's order.
  std::ranges::stable_sort(shop.goods, {}, &RandomShopGoodsData::pos);
  std::vector<std::int64_t> ids;
  for (const RandomShopGoodsData& goods : shop.goods) ids.push_back(goods.id);
  // Must be read before the setter below replaces it, or the comparison would find no news.
  const std::string before = SettingCom::getRandomShowIdList(kind);
  SettingCom::setRandomShopIdList(ids, kind);
  return SettingCom::getRandomShowIdList(kind) != before;
}

void RandomShops::setRandomShopSelectList(int kind, const std::vector<int>& wishes) {
  shops_[kind].wishes = {wishes.begin(), wishes.end()};
}

// The free count, its limit and its timer all go through this number, so they speak of the same
// recovering value.
int RandomShops::getRecoverTypeByRandomType(int kind) { return kind == Common ? 6 : 7; }

std::int64_t RandomShops::getRandomShopNum(int kind) {
  return Game->playerDB->getRoleRecoverValue(getRecoverTypeByRandomType(kind));
}

std::int64_t RandomShops::getMostFree(int kind) {
  return RecoverConfig.limit(getRecoverTypeByRandomType(kind));
}

double RandomShops::getRandomShopTime(int kind) {
  return Game->playerDB->getRoleRecoverTime(getRecoverTypeByRandomType(kind));
}

std::int64_t RandomShops::getRandomShopMaxBuyNum(int kind) {
  constexpr int kPrivilege = 4;
  return VipConfig.findPrvgeCount(Game->playerDB->getVip(), kPrivilege, getRandomShopVipPriv(kind));
}
