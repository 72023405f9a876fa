/*
 * Runs two shops whose goods are drawn at random for each player from a config table. Show fills
 * an empty shop, swaps goods that have lost their use and, if asked, charges for a new draw;
 * buyRandomGoods sells from the same stored list by place. Both work on the player's RandomGoods,
 * so the client only has to name a place. Wishes are stored by a command of their own and leave
 * the goods on show as they are until the next draw.
 */
#include <algorithm>
#include <map>
#include <vector>

#include "config/BaseAttendantConfig.h"
#include "config/LotteryDrawConfig.h"
#include "config/SteryShopConfig.h"
#include "config/SteryShopTalConfig.h"
#include "config/SystemParamConfig.h"
#include "config/VipConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/ShopPrices.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/OpenActivities.h"
#include "server/Player.h"
#include "server/RandomGoods.h"
#include "types/AttrType.h"
#include "types/ShopType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

// The client sends these numbers as the type, and they are the keys of RandomGoods::shops, so they
// must keep their values.
enum RandomShopKind { CommonGoods = 0, TalismanGoods = 1 };
constexpr std::size_t kPlaces = 8;

// Thing and price are copied at the draw, and a purchase uses these copies instead of looking up
// the row again.
struct Goods {
  int id = 0;
  Triple thing;
  std::vector<Triple> price;
  bool isSold = false;
};
KEPT(Goods, id, thing, price, isSold)
struct Drawn {
  std::vector<Goods> goods;
  Value wishes = Value::list({});
  Daily<int> paid;
};
KEPT(Drawn, goods, wishes, paid)
struct RandomGoods {
  std::map<int, Drawn> shops;
};
KEPT(RandomGoods, shops)

/// Whether it belongs to a companion of a grade that the player wishes for: he has chosen from the options,
/// by their places from 1.
bool isWished(const Goods& goods, const Value& wishes) {
  // A thing that is no companion's chip is never wished for. Wish 2 reads the option at index 1,
  // whose first entry is the grade to compare.
  const auto& companions = BaseAttendantConfig.getRows();
  const auto companion = std::ranges::find(companions, goods.thing.id, &BaseAttendantConfigRow::chip_id);
  return companion != companions.end() && std::ranges::any_of(wishes.items(), [&](const Value& place) {
           return SystemParamConfig.value(97)[place.toInt() - 1][0].toInt() == companion->gradation;
         });
}

/// Lots are only as long as a wheel turns that takes them.
bool isOfUse(const GameServer& server, std::int64_t item) {
  // An item that no wheel takes is of use, and so is one with at least one running wheel. Only
  // when wheels take it and all of them are off is the answer false.
  bool isLot = false;
  for (const LotteryDrawConfigRow& wheel : LotteryDrawConfig.getRows()) {
    if (wheel.cost_item_id != item) continue;
    if (isActivityOn(server, wheel.id)) return true;
    isLot = true;
  }
  return !isLot;
}

/// What he wishes for comes first.
template <class Table>
std::vector<Goods> drawGoods(const GameServer& server, const Table& table, const Value& wishes) {
  std::vector<Goods> all;
  for (const auto& row : table.getRows()) {
    if (!isOfUse(server, row.item_id)) continue;
    all.push_back({.id = static_cast<int>(row.id),
                   .thing = tools(static_cast<int>(row.item_id), row.num),
                   .price = row.price});
  }
  std::vector<Goods> drawn;
  while (!all.empty()) {
    const auto place = engine::randomSource().whole(0, std::ssize(all) - 1);
    drawn.push_back(all[static_cast<std::size_t>(place)]);
    all.erase(all.begin() + place);
  }
  // Stable, so the random order survives within both groups. With 3 wished among 20 goods, those
  // take places 1 to 3 and 5 others follow; with 10 wished, 8 of them fill the shop.
  std::ranges::stable_partition(drawn, [&](const Goods& goods) { return isWished(goods, wishes); });
  drawn.resize(std::min(drawn.size(), kPlaces));
  return drawn;
}

/// The shops whose goods are drawn for each player, and drawn anew when he asks.
class RandomShops : public Feature {
 public:
  explicit RandomShops(GameServer& server) : Feature(server) {
    commands<RandomShops>(
        {{Cmd::random_shop, &RandomShops::show}, {Cmd::random_shop_wish, &RandomShops::wish}});
  }

 private:
  Value show(Player& player, const Value& request) {
    const int kind = request["type"].toInt<int>();
    if (kind != CommonGoods && kind != TalismanGoods) return code(kFailed);
    Drawn& shop = player.of<RandomGoods>().shops[kind];
    if (shop.goods.empty()) shop.goods = draw(kind, shop.wishes);
    replaceUseless(shop, kind);
    if (request["refresh"].toInt() == 1) {
      // Payment comes first: when it fails, the old goods stay.
      if (const int result = pay(player, shop, kind)) return code(result);
      shop.goods = draw(kind, shop.wishes);
    }
    Value::List goods;
    for (std::size_t i = 0; i < shop.goods.size(); ++i) {
      goods.push_back(
          Value::record({{"id", shop.goods[i].id}, {"state", shop.goods[i].isSold ? 2 : 1}, {"pos", i + 1}}));
    }
    return Value::record({{"code", 0},
                          {"type", kind},
                          {"stery_info", goods},
                          {"select", shop.wishes},
                          {"tdy_used", shop.paid.on(server_.today())}});
  }

  std::vector<Goods> draw(int kind, const Value& wishes) const {
    return kind == CommonGoods ? drawGoods(server_, SteryShopConfig, wishes)
                               : drawGoods(server_, SteryShopTalConfig, wishes);
  }

  /// What was drawn before its wheel stopped.
  void replaceUseless(Drawn& shop, int kind) const {
    // Looks at the goods as they are at that moment, so what an earlier round of the loop put in
    // isn't taken twice.
    const auto isNew = [&shop](const Goods& other) {
      return std::ranges::count(shop.goods, other.id, &Goods::id) == 0;
    };
    for (Goods& old : shop.goods) {
      // Sold goods keep their place. If the fresh draw holds nothing that isn't on show already,
      // the old goods stay too.
      if (old.isSold || isOfUse(server_, old.thing.id)) continue;
      const std::vector<Goods> others = draw(kind, shop.wishes);
      if (const auto other = std::ranges::find_if(others, isNew); other != others.end()) old = *other;
    }
  }

  /// Nothing as long as draws are left that have come with time; then items, and gold for the rest.
  int pay(Player& player, Drawn& shop, int kind) const {
    constexpr int kPrivilege = 4;
    const Triple free{E_ROLE_ATTR_TYPE::RECOVER, kind == CommonGoods ? 6 : 7, 1};
    if (player.has(free.type, free.id) > 0) return player.spend({free});
    // A reference to today's count, raised below only after a successful payment. Free draws have
    // returned by now and don't count towards the limit that VIP sets.
    int& paid = shop.paid.on(server_.today());
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (paid >= VipConfig.findPrvgeCount(vip, kPrivilege, kind == CommonGoods ? 2 : 3)) return kFailed;
    const Triple token = tokensForNewGoods(kind);
    const std::vector<Triple> cost = priceOfNewGoods(kind, player.has(token.type, token.id));
    const int result = player.spend(cost);
    if (result == 0) ++paid;
    return result;
  }

  /// Each grade of companions opens with a realm.
  Value wish(Player& player, const Value& request) {
    const auto realm = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID);
    // All choices are checked before they are stored, so one bad place rejects the whole list.
    // Place 3 reads the option at index 2, whose second entry is the realm it needs.
    for (const Value& place : request["select"].items()) {
      const Value& option = SystemParamConfig.value(97)[place.toInt() - 1];
      if (option.isNothing() || option[1].toInt() > realm) return code(kFailed);
    }
    player.of<RandomGoods>().shops[request["type"].toInt<int>()].wishes = request["select"];
    return code(0);
  }
};

const FeatureEntry<RandomShops> randomShopsEntry;

}  // namespace

bool isRandomShop(int page) { return page == E_SHOP_TYPE::RANDOM || page == E_SHOP_TYPE::RANDOM_TAL; }

int buyRandomGoods(const GameServer& server, Player& player, int page, int place) {
  auto& goods =
      player.of<RandomGoods>().shops[page == E_SHOP_TYPE::RANDOM ? CommonGoods : TalismanGoods].goods;
  // A shop that was never drawn has no goods, so any place fails here. Of eight goods, place 8 is
  // the last and reads index 7.
  if (place < 1 || place > std::ssize(goods)) return kFailed;
  Goods& chosen = goods[static_cast<std::size_t>(place - 1)];
  // Asked again because a wheel may have stopped since the goods were shown.
  if (chosen.isSold || !isOfUse(server, chosen.thing.id)) return kFailed;
  // Nothing is marked or granted until the price is paid.
  if (const int result = player.spend(chosen.price)) return result;
  chosen.isSold = true;
  player.grant({chosen.thing}, E_SOURCE::SHOP_BUY);
  return 0;
}

}  // namespace server
