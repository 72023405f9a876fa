/*
 * Lets players turn the dials of activities for a thing or for gold. A draw pays first, then adds
 * to the activity's pool, picks a sector by weight and grants its prize, which may be a share of
 * that pool. Pools are shared by the whole server and the gold draws are counted for each player,
 * both by activity and by day. Everybody is told when a pool changes or a rare prize falls.
 */
#include "rules/Lottery.h"

#include <algorithm>
#include <map>

#include "config/LotteryDrawConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Chance.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/OpenActivities.h"
#include "server/WinnersLog.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

struct Draws {
  // Draws paid with things do not count here, so they leave the daily limit untouched.
  Daily<std::map<std::int64_t, std::int64_t>> today;  // those for gold, by activities
};
KEPT(Draws, today)

struct LotteryBook {
  Daily<std::map<std::int64_t, std::int64_t>> poolsOfToday;  // by activities
  WinnersLog winners;
};
KEPT(LotteryBook, poolsOfToday, winners)

/// The dials of activities. Each draw adds to the pool that some of them pay from.
class Lottery : public Feature {
 public:
  explicit Lottery(GameServer& server) : Feature(server) {
    commands<Lottery>({{Cmd::lottery, &Lottery::list}, {Cmd::lottery_draw, &Lottery::draw}});
    eachMidnight(server, {this, [this] { beginDay(); }});
  }

 private:
  LotteryBook& book() const { return server_.of<LotteryBook>(); }
  std::int64_t& poolOf(std::int64_t activity) const {
    auto& pools = book().poolsOfToday.on(server_.today());
    // The first access of a day puts in the base pool, and later ones leave the entry as it is.
    // The reference goes into the map, so callers change the shared pool through it.
    return pools.try_emplace(activity, LotteryDrawConfig.base_pool(activity)).first->second;
  }
  std::int64_t& drawsOf(Player& player, std::int64_t activity) const {
    // An activity that he has not drawn from today starts at 0.
    return player.of<Draws>().today.on(server_.today())[activity];
  }

  /// The pools begin anew.
  void beginDay() const {
    for (const LotteryDrawConfigRow& row : LotteryDrawConfig.getRows()) {
      // Asking poolOf also creates the new day's entry. Activities that add nothing to a pool are
      // skipped, as their dials have none to show.
      if (row.in_pool > 0 && isActivityOn(server_, row.id)) tellPool(poolOf(row.id));
    }
  }

  Value list(Player& player, const Value& request) {
    const std::int64_t activity = activityOf(request["id"].toInt());
    if (!LotteryDrawConfig.find(activity)) return code(kFailed);
    return Value::record({{"code", 0},
                          {"pool", poolOf(activity)},
                          {"today_times", drawsOf(player, activity)},
                          {"roll_log", book().winners.list()}});
  }

  /// Things pay first, then gold, as often as the VIP level allows.
  int pay(Player& player, const LotteryDrawConfigRow& row) const {
    // If one piece of the thing could be spent, the draw is paid and the gold below is not
    // touched.
    if (player.spend({tools(static_cast<int>(row.cost_item_id), 1)}) == 0) return 0;
    std::int64_t& draws = drawsOf(player, row.id);
    // Compares before adding: with a limit of 5, the fifth draw sees 4 and passes, and the sixth
    // sees 5 and fails.
    if (draws >= lotteryDrawsOf(row.id, player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP)))
      return kFailed;
    const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
                       static_cast<double>(row.cost_gold)};
    if (const int result = player.spend({price})) return result;
    // Counted only after the gold is spent, so a player who lacks it does not lose a draw.
    ++draws;
    return 0;
  }

  /// What a sector of the dial brings.
  Triple prizeOf(const Value& sector, std::int64_t& pool) const {
    // Marks in a sector's first value that set it apart from an ordinary prize. The third value is
    // then parts of ten thousand of the pool, or the key of a drop.
    constexpr std::int64_t kShare = 1000;
    constexpr std::int64_t kSpecial = 1001;
    if (sector[0].toInt() == kSpecial) return drawDrop(sector[2].toInt<int>());
    if (sector[0].toInt() != kShare) return tripleOf(sector);
    // With a pool of 5000 and a value of 300, 5000 * 300 / 10000 pays 150 and leaves 4850. The
    // division drops fractions, which stay in the pool.
    const std::int64_t share = pool * sector[2].toInt() / 10000;
    pool -= share;
    return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, static_cast<double>(share)};
  }

  Value draw(Player& player, const Value& request) {
    const auto* row = LotteryDrawConfig.find(activityOf(request["id"].toInt()));
    if (!row || row->droplist.items().empty() || !isActivityOn(server_, row->id)) return code(kFailed);
    // Payment comes after the checks for a known, filled and running dial, so a refused request
    // costs nothing.
    if (const int result = pay(player, *row)) return code(result);
    std::int64_t& pool = poolOf(row->id);
    // His own contribution goes in before the sector is drawn, so a share is reckoned from it as
    // well.
    pool += row->in_pool;

    const Value::List& sectors = row->droplist.items();
    // Indices are drawn instead of sectors, because the client needs to know where the dial stops.
    std::vector<std::size_t> places(sectors.size());
    for (std::size_t i = 0; i < places.size(); ++i) places[i] = i;
    const std::size_t place = drawFrom(places, [&](std::size_t i) { return sectors[i][4].toInt(); });
    const Triple prize = prizeOf(sectors[place], pool);
    player.grant({prize}, E_SOURCE::LOTTERY_ACT);

    // The fifth value is the one the sector was drawn by, and small ones come up seldom. 99 is
    // announced, 100 is not.
    const bool isRare = sectors[place][4].toInt() < 100;
    if (isRare) tellWinner(player, prize);
    // Told after the prize, so that the number already lacks a share that was paid out.
    if (row->in_pool > 0) tellPool(pool);
    const Value award = Value::record({{"type", prize.type}, {"tid", prize.id}, {"num", prize.amount}});
    // Positions count from 1 for the client, so index 0 goes out as 1.
    return Value::record({{"code", 0},
                          {"pos", place + 1},
                          {"awards", Value::list({award})},
                          {"today_times", drawsOf(player, row->id)}});
  }

  void tellWinner(const Player& player, const Triple& prize) {
    // Tools and everything else are worded differently in the log, so the type of the entry
    // follows the type of the prize.
    const int type =
        prize.type == E_ROLE_ATTR_TYPE::TOOL ? E_CONTENT_TYPE::TOOL_NAME_NUM : E_CONTENT_TYPE::ASSETS;
    server_.tellAll(
        Cmd::lottery_log,
        Value::record({{"roll_log", book().winners.add(player, type, {prize.id, prize.amount})}}));
  }
  void tellPool(std::int64_t pool) const {
    server_.tellAll(Cmd::lottery_pool, Value::record({{"pool", pool}}));
  }
};

const FeatureEntry<Lottery> lotteryEntry;

}  // namespace
}  // namespace server
