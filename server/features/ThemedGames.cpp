/*
 * Tells which themed games are open, sells goods for them and shows their rankings. isOpen() holds
 * the server's clock against a period worked out from its opening time, and both listOpen() and
 * sell() go by it. At midnight the players are sent the list afresh, as games open and close with
 * the days. rank() walks the standings of a board, and describe() turns each into a line for the
 * client.
 */
#include <vector>

#include "config/ThemeActivityShopConfig.h"
#include "lib/protocol/Commands.h"
#include "rules/ThemeTimes.h"
#include "server/Boards.h"
#include "server/Feature.h"
#include "server/Leagues.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "types/AttrType.h"
#include "types/ThemeType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

/// Opens the themed games on their days, sells what they are played with, and tells who is best at them.
class ThemedGames : public Feature {
 public:
  explicit ThemedGames(GameServer& server) : Feature(server) {
    commands<ThemedGames>({{Cmd::theme_activities, &ThemedGames::listOpen},
                           {Cmd::activity_rank, &ThemedGames::rank},
                           {Cmd::activity_buy, &ThemedGames::sell}});
    // listOpen() reads neither of its arguments, so an empty request will do here.
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players())
        player->push(Cmd::theme_activities, listOpen(*player, {}));
    };
    eachMidnight(server, {this, tellEverybody});
  }

 private:
  bool isOpen(std::int64_t game) const {
    const auto period = themePeriodOf(static_cast<int>(game), server_.openTime());
    // A game without a period is open all the time.
    return !period || period->contains(server_.now());
  }

  Value listOpen(Player&, const Value&) {
    Value::List open;
    for (const ThemeActivityConfigRow& row : ThemeActivityConfig.getRows()) {
      if (isOpen(row.id)) open.push_back(row.id);
    }
    return Value::record({{"open", open}});
  }

  /// Gum and baits.
  Value sell(Player& player, const Value& request) {
    constexpr std::int64_t kMost = 99;
    const auto* const goods = ThemeActivityShopConfig.find(request["id"].toInt());
    const std::int64_t count = request["num"].toInt();
    // The `type` of the goods is the game they belong to; they can't be bought while it is closed.
    if (!goods || count < 1 || count > kMost || !isOpen(goods->type)) return code(kFailed);
    // A copy, as the config must keep the price of one piece: at 20 each, 5 pieces cost 100.
    std::vector<Triple> price = goods->price;
    for (Triple& each : price) each.amount *= static_cast<double>(count);
    if (const int result = player.spend(price)) return code(result);
    player.grant({tools(goods->id, count)}, E_SOURCE::SHOP_BUY);
    return code(0);
  }

  Value rank(Player& player, const Value& request) {
    const int type = request["type"].toInt<int>();
    const int first = request["sr"].toInt<int>();
    const int last = request["er"].toInt<int>();
    Value::List lines;
    Value::List own;
    for (const Standing& standing : standingsOf(server_, type)) {
      const Value line = describe(standing);
      // Both ends count. The player's own line is added whatever his place: with `sr` 1 and `er`
      // 10, somebody at place 14 still finds his in `self`.
      if (standing.place >= first && standing.place <= last) lines.push_back(line);
      if (standing.isOf(player)) own.push_back(line);
    }
    return Value::record({{"info", lines}, {"self", own}});
  }

  /// A league has a name of its own and its leader's behind it, a player that of his league.
  Value describe(const Standing& standing) {
    const bool isLeague = standing.league != 0;
    // A standing may come without a player; the names taken from him are then empty.
    const std::string player = standing.player ? standing.player->name : "";
    const std::string league = standing.player ? server_.leagues.nameOf(standing.player->league) : "";
    return Value::record({{"rank", standing.place},
                          {"name", isLeague ? standing.name : player},
                          {"nick", isLeague ? player : league},
                          {"value", standing.value},
                          {"subvalue", standing.second}});
  }
};

const FeatureEntry<ThemedGames> themedGamesEntry;

}  // namespace
}  // namespace server
