/*
 * Sells goods and keeps count of what each player has bought. countsFor picks the set of counts
 * that fits how the goods reset, and buy, list and refresh all read and write through it. A
 * purchase has to pass the tests of page, sale time, needs and limit before anything is paid; then
 * the count rises, the thing is granted and the client hears the new number. Random shops are
 * handed over to buyRandomGoods at the start. refresh is itself a counted purchase, which clears
 * the day's counts of a page.
 */
#include <map>
#include <set>

#include "config/ShopConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/GoodsCount.h"
#include "rules/Leagues.h"
#include "rules/OpeningTimes.h"
#include "rules/ShopLimit.h"
#include "rules/ShopNeeds.h"
#include "rules/ShopPrices.h"
#include "server/Arenas.h"
#include "server/Boards.h"
#include "server/Cards.h"
#include "server/Daily.h"
#include "server/DevilTown.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/RandomGoods.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/ShopType.h"

using engine::Value;

namespace server {
namespace {

constexpr int kLadderBoard = 8;
using Counts = std::map<int, std::int64_t>;  // by goods

/// What the player has bought, by when the shops forget it.
struct Purchases {
  Daily<Counts> today;
  // Uses the number of the week where today uses that of the day.
  Daily<Counts> week;
  Counts ever;
  std::set<int> known;  // of which the client has been told
};
KEPT(Purchases, today, week, ever, known)

/// What the shops sell. Goods that are no things are further attempts: the feature that counts them hears of
/// the purchase.
class Shop : public Feature {
 public:
  explicit Shop(GameServer& server) : Feature(server) {
    commands<Shop>(
        {{Cmd::shop_buy, &Shop::buy}, {Cmd::shop_goods, &Shop::list}, {Cmd::shop_refresh, &Shop::refresh}});
    // The day's counts begin anew at midnight, and connected clients are sent the list again so
    // that they don't go on showing yesterday's.
    const auto beginAnew = [this] {
      for (const auto& [account, player] : server_.players()) {
        if (player->session) player->push(Cmd::shop_goods, list(*player, {}));
      }
    };
    eachMidnight(server, {this, beginAnew});
  }

 private:
  // Returns a reference, so callers change the stored counts directly. Both forever limits use the
  // player's own lasting counts, and any reset type not named here counts by the day.
  Counts& countsFor(Player& player, const ShopConfigRow& goods) const {
    auto& purchases = player.of<Purchases>();
    switch (goods.reset_type) {
      case E_SHOP_LIMIT_TYPE::PERSONAL_FOREVER:
      case E_SHOP_LIMIT_TYPE::SERVER_FOREVER:
        return purchases.ever;
      case E_SHOP_LIMIT_TYPE::PERSONAL_WEEKLY_LIMIT:
        return purchases.week.on(weekOf(server_.today()));
      default:
        return purchases.today.on(server_.today());
    }
  }

  Value describe(const Counts& counts) const {
    Value::List goods;
    for (const auto& [id, times] : counts) {
      // The same count goes out under all three names, whichever period it belongs to.
      goods.push_back(
          Value::record({{"id", id}, {"buy_times", times}, {"s_buy_times", times}, {"d_buy_times", times}}));
    }
    return Value::record({{"info", goods}, {"open_dates", server_.openDay()}});
  }

  Value list(Player& player, const Value&) {
    Counts all;
    // Goes by the goods known and not by those with a count. After a reset the count is missing,
    // the lookup makes it 0, and the client needs that 0 to replace its old number. Goods that
    // have left the config are skipped.
    for (const int id : player.of<Purchases>().known) {
      if (const auto* goods = ShopConfig.find(id)) all[id] = countsFor(player, *goods)[id];
    }
    return describe(all);
  }

  /// What one purchase brings. Some goods are no items: their row names what they are.
  Triple thingOf(Player& player, const ShopConfigRow& goods) const {
    enum { ByRealm = 1, Other = 2 };
    const auto& named = goods.shop_args;
    // Here the row spells out the whole thing as type, id and amount, and neither rank nor month
    // card changes it.
    if (goods.shop_type == Other && named.size() == 3) {
      return {static_cast<int>(named[0]), static_cast<int>(named[1]), static_cast<double>(named[2])};
    }
    const auto count =
        static_cast<double>(getGoodsCount(goods, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID),
                                          player.of<MonthCard>().isActive(server_.now())));
    // Only the third argument is used, as the id of the asset. How many he gets depends on his
    // rank and month card.
    if (goods.shop_type == ByRealm && named.size() == 3) {
      return {E_ROLE_ATTR_TYPE::ASSETS, static_cast<int>(named[2]), count};
    }
    // With item id 0 the amount is 0, which buy takes as nothing to grant.
    return {E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(goods.item_id), goods.item_id == 0 ? 0 : count};
  }

  ShopProgress progressOf(Player& player, const ShopConfigRow& goods) {
    // The closure holds references to the player and the goods, so it must not outlive them. buy
    // uses it within the same statement.
    return [this, &player, &goods](const ShopNeed& need) -> std::int64_t {
      using namespace E_ROLE_ATTR_TYPE;
      switch (need.kind) {
        case ShopNeed::LadderRank:
          return rankOf(server_, kLadderBoard, player);
        case ShopNeed::LadderGrade:
          return ladderGradeOf(server_, player);
        case ShopNeed::Hall:
          // A hall is cleared or not, so the answer is the value asked for or 0, which lets it be
          // compared like the numbers of the other needs.
          return player.of<DevilTownHalls>().cleared.contains(static_cast<int>(need.value)) ? need.value : 0;
        case ShopNeed::Level:
        case ShopNeed::Realm:
          return player.has(PLAYER, E_BASE_ATTR::DH_ID);
        case ShopNeed::Vip:
          return player.has(PLAYER, E_ROLE_ATTR::VIP);
        case ShopNeed::LeagueLevel: {
          const League* const league = server_.leagues.leagueOf(player);
          // Without a league the level is 0.
          return league ? leagueLevelOf(league->exp) : 0;
        }
        case ShopNeed::ArenaPlace:
          return arenaPlaceOf(player);
        case ShopNeed::CaveLevel:
          // Cave shops have consecutive pages, and the distance from the first of them is the
          // index of the cave.
          return server_.world.ground.caves()[static_cast<int>(goods.page) - E_SHOP_TYPE::SLG_CAVE_SHOP]
              .level;
      }
      return 0;
    };
  }
  bool isForSale(const ShopConfigRow& goods) const {
    const auto sale = periodOf(goods.type, goods.start_time, goods.end_time, server_.openTime());
    // The day must be past sale_date: with 3, sale begins on day 4. Goods without a period depend
    // on that day alone.
    return server_.openDay() > goods.sale_date && (!sale || sale->contains(server_.now()));
  }

  Value buy(Player& player, const Value& request) {
    const int page = request["page"].toInt<int>();
    const int id = request["id"].toInt<int>();
    if (isRandomShop(page)) return code(buyRandomGoods(server_, player, page, id));
    const std::int64_t count = request["num"].toInt();
    const auto* goods = ShopConfig.find(id);
    // The page has to be the one the goods belong to, so they can't be bought by way of another
    // shop.
    if (!goods || goods->page != page || goods->discount_price.empty()) return code(kFailed);
    if (count < 1 || count > kMostAtOnce || !isForSale(*goods)) return code(kFailed);
    if (findUnmet(*goods, progressOf(player, *goods))) return code(kFailed);
    // A reference into the stored counts. It is raised only after payment, so a refused purchase
    // uses up nothing of the limit.
    std::int64_t& bought = countsFor(player, *goods)[id];
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    // Reset type 0 has no limit, though its purchases are still counted. With a limit of 5 and 3
    // bought, 2 more pass and 3 more fail.
    if (goods->reset_type != 0 && bought + count > limitOf(*goods, vip)) return code(kFailed);
    // The price is worked out from the count before this purchase, so this has to come before the
    // count is raised.
    if (const int result = player.spend({priceOf(*goods, bought, count)})) return code(result);
    bought += count;
    player.of<Purchases>().known.insert(id);
    if (const Triple thing = thingOf(player, *goods); thing.amount > 0) {
      // thingOf describes a single purchase, so its amount is multiplied: 10 pieces bought 3 times
      // make 30.
      player.grant({{thing.type, thing.id, thing.amount * static_cast<double>(count)}}, E_SOURCE::SHOP_BUY);
    }
    player.push(Cmd::shop_goods, describe({{id, bought}}));
    return code(0);
  }

  /// The goods of a page can be bought once more.
  Value refresh(Player& player, const Value& request) {
    const int page = request["page"].toInt<int>();
    // A refresh is a row of ShopConfig like other goods, with a price, a limit and a count of its
    // own.
    const int ticket = refreshOf(page);
    const auto* price = ShopConfig.find(ticket);
    if (!price) return code(kFailed);
    std::int64_t& times = countsFor(player, *price)[ticket];
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    if (times >= limitOf(*price, vip)) return code(kFailed);
    if (const int result = player.spend({priceOf(*price, times)})) return code(result);
    // Raises the stored count through the reference and puts the new number into the message.
    Counts changed{{ticket, ++times}};
    player.of<Purchases>().known.insert(ticket);
    for (const ShopConfigRow& row : ShopConfig.getRows()) {
      // Only personal daily limits are lifted. Weekly and lasting counts of the same page stay as
      // they are.
      if (row.page != page || row.reset_type != E_SHOP_LIMIT_TYPE::PERSONAL_DAILY) continue;
      countsFor(player, row).erase(static_cast<int>(row.id));
      // Sent as 0 even if he never bought it, so that the client's numbers for the page match the
      // counts just erased.
      changed[static_cast<int>(row.id)] = 0;
    }
    player.push(Cmd::shop_goods, describe(changed));
    return code(0);
  }
};

const FeatureEntry<Shop> shopEntry;

}  // namespace
}  // namespace server
