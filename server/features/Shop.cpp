#include <map>

#include "config/ShopConfig.h"
#include "data/tables/Steps.h"
#include "rules/ShopLimit.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kGoods = 14001;
using Purchases = Daily<std::map<int, int>>;  // of today, by goods

/// What the shops sell by the day. Goods that are no things are further attempts: the feature that counts
/// them hears of the purchase.
class Shop : public Feature {
 public:
  explicit Shop(GameServer& server) : Feature(server) {
    commands<Shop>({{14000, &Shop::buy}, {kGoods, &Shop::list}});
  }

 private:
  std::map<int, int>& todayOf(Player& player) { return player.of<Purchases>().on(server_.today()); }

  Value describe(const std::map<int, int>& purchases) const {
    Value::List goods;
    for (const auto& [id, times] : purchases) {
      goods.push_back(
          Value::record({{"id", id}, {"buy_times", times}, {"s_buy_times", times}, {"d_buy_times", times}}));
    }
    return Value::record({{"info", goods}, {"open_dates", server_.today()}});
  }
  Value list(Player& player, const Value&) { return describe(todayOf(player)); }

  Value buy(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    const int count = request["num"].toInt<int>();
    const auto* goods = ShopConfig.find(id);
    if (!goods || count < 1 || goods->discount_price.empty()) return code(kFailed);
    int& bought = todayOf(player)[id];
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (goods->reset_type != 0 && bought + count > limitOf(*goods, vip)) return code(kFailed);
    Triple price = stepOf(goods->discount_price, bought + 1);
    price.amount *= count;
    if (const int result = player.spend({price})) return code(result);
    bought += count;
    if (goods->item_id != 0) {
      player.grant({{E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(goods->item_id),
                     static_cast<double>(goods->num * count)}});
    }
    player.push(kGoods, describe({{id, bought}}));
    return code(0);
  }
};

const FeatureEntry<Shop> featureEntry;

}  // namespace
}  // namespace server
