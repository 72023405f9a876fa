#include <map>
#include <set>

#include "config/ShopConfig.h"
#include "data/tables/Steps.h"
#include "rules/GoodsCount.h"
#include "rules/ShopLimit.h"
#include "server/Cards.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/RandomGoods.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kGoods = 14001;
using Counts = std::map<int, int>;  // by goods

/// What the player has bought, by when the shops forget it.
struct Purchases {
  Daily<Counts> today;
  Daily<Counts> week;
  Counts ever;
  std::set<int> known;  // of which the client has been told
};

/// What the shops sell. Goods that are no things are further attempts: the feature that counts them hears of
/// the purchase.
class Shop : public Feature {
 public:
  explicit Shop(GameServer& server) : Feature(server) {
    commands<Shop>({{14000, &Shop::buy}, {kGoods, &Shop::list}, {14004, &Shop::refresh}});
    const auto beginAnew = [this] {
      for (const auto& [account, player] : server_.players()) {
        if (player->session) player->push(kGoods, list(*player, {}));
      }
    };
    eachMidnight(server, {this, beginAnew});
  }

 private:
  Counts& countsFor(Player& player, const ShopConfigRow& goods) const {
    constexpr int kWeek = 7;
    auto& purchases = player.of<Purchases>();
    switch (goods.reset_type) {
      case E_SHOP_LIMIT_TYPE::PERSONAL_FOREVER:
      case E_SHOP_LIMIT_TYPE::SERVER_FOREVER:
        return purchases.ever;
      case E_SHOP_LIMIT_TYPE::PERSONAL_WEEKLY_LIMIT:
        return purchases.week.on(server_.today() / kWeek);
      default:
        return purchases.today.on(server_.today());
    }
  }

  Value describe(const Counts& counts) const {
    Value::List goods;
    for (const auto& [id, times] : counts) {
      goods.push_back(
          Value::record({{"id", id}, {"buy_times", times}, {"s_buy_times", times}, {"d_buy_times", times}}));
    }
    return Value::record({{"info", goods}, {"open_dates", server_.openDay()}});
  }

  Value list(Player& player, const Value&) {
    Counts all;
    for (const int id : player.of<Purchases>().known) all[id] = countsFor(player, *ShopConfig.find(id))[id];
    return describe(all);
  }

  /// What one purchase brings. Some goods are no items: their row names what they are.
  Triple thingOf(Player& player, const ShopConfigRow& goods) const {
    enum { ByRealm = 1, Other = 2 };
    const auto& named = goods.shop_args;
    if (goods.shop_type == Other && named.size() == 3) {
      return {static_cast<int>(named[0]), static_cast<int>(named[1]), static_cast<double>(named[2])};
    }
    const auto count =
        static_cast<double>(getGoodsCount(goods, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID),
                                          player.of<MonthCard>().isActive(server_.now())));
    if (goods.shop_type == ByRealm && named.size() == 3) {
      return {E_ROLE_ATTR_TYPE::ASSETS, static_cast<int>(named[2]), count};
    }
    return {E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(goods.item_id), goods.item_id == 0 ? 0 : count};
  }

  Value buy(Player& player, const Value& request) {
    const int page = request["page"].toInt<int>();
    const int id = request["id"].toInt<int>();
    if (isRandomShop(page)) return code(buyRandomGoods(player, page, id));
    const int count = request["num"].toInt<int>();
    const auto* goods = ShopConfig.find(id);
    if (!goods || count < 1 || goods->discount_price.empty()) return code(kFailed);
    int& bought = countsFor(player, *goods)[id];
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (goods->reset_type != 0 && bought + count > limitOf(*goods, vip)) return code(kFailed);
    Triple price = stepOf(goods->discount_price, bought + 1);
    for (int i = 2; i <= count; ++i) price.amount += stepOf(goods->discount_price, bought + i).amount;
    if (const int result = player.spend({price})) return code(result);
    bought += count;
    player.of<Purchases>().known.insert(id);
    if (const Triple thing = thingOf(player, *goods); thing.amount > 0) {
      player.grant({{thing.type, thing.id, thing.amount * count}});
    }
    player.push(kGoods, describe({{id, bought}}));
    return code(0);
  }

  /// The goods of a page can be bought once more.
  Value refresh(Player& player, const Value& request) {
    constexpr int kLadder = 4;
    constexpr int kOfLadder = 994;
    constexpr int kOfDevilTown = 995;
    const int page = request["page"].toInt<int>();
    const int ticket = page == kLadder ? kOfLadder : kOfDevilTown;
    const auto* price = ShopConfig.find(ticket);
    if (!price || price->discount_price.empty()) return code(kFailed);
    int& times = countsFor(player, *price)[ticket];
    if (const int result = player.spend({stepOf(price->discount_price, times + 1)})) return code(result);
    Counts changed{{ticket, ++times}};
    player.of<Purchases>().known.insert(ticket);
    for (const ShopConfigRow& row : ShopConfig.getRows()) {
      if (row.page != page || row.reset_type != E_SHOP_LIMIT_TYPE::PERSONAL_DAILY) continue;
      countsFor(player, row).erase(static_cast<int>(row.id));
      changed[static_cast<int>(row.id)] = 0;
    }
    player.push(kGoods, describe(changed));
    return code(0);
  }
};

const FeatureEntry<Shop> featureEntry;

}  // namespace
}  // namespace server
