/*
 * Runs dungeons that a player may fight or sweep a few times a day, for the awards of their
 * stages. Progress is kept for each player and dungeon: the counts of the day, and the highest
 * difficulty passed, which lasts. Challenges and sweeps both go through findStage, which decides
 * whether a difficulty may be fought and gives its stage. A victory or a sweep then uses up one of
 * the day's challenges, and a purchase adds one. After each such change the player is told the new
 * state of that dungeon, and at midnight all players on the server get the whole list.
 */
#include <algorithm>
#include <map>

#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/ShopConfig.h"
#include "config/VipConfig.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "server/Assists.h"
#include "server/Battles.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

struct DailyProgress {
  struct Today {
    int fights = 0;
    int bought = 0;
  };
  Daily<Today> today;
  // The highest difficulty won so far, from 1; it doesn't belong to a day, and 0 means none.
  int passed = 0;  // difficulties
};
KEPT(DailyProgress::Today, fights, bought)
KEPT(DailyProgress, today, passed)
struct DailyDungeons {
  std::map<int, DailyProgress> all;  // by their ids
};
KEPT(DailyDungeons, all)

/// Daily dungeons: ten difficulties each, and a few challenges a day. The first two of a family are always
/// open, the others every other day.
class DailyDungeon : public Feature {
 public:
  explicit DailyDungeon(GameServer& server) : Feature(server) {
    commands<DailyDungeon>({
        {Cmd::daily_list, &DailyDungeon::list},
        {Cmd::daily_challenge, &DailyDungeon::challenge},
        {Cmd::daily_buy, &DailyDungeon::buy},
        {Cmd::daily_sweep, &DailyDungeon::sweep},
    });
    // A new day changes which dungeons are open as well as the counts, so the whole list goes out
    // and not just updates.
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players())
        player->push(Cmd::daily_list, list(*player, {}));
    };
    eachMidnight(server, {this, tellEverybody});
  }

 private:
  static bool isAlwaysOpen(const DailyDungeonConfigRow& dungeon) { return dungeon.order <= 2; }
  bool isOpen(const DailyDungeonConfigRow& dungeon) const {
    // Day and order must both be even or both be odd: on day 101 the dungeon of order 3 is open,
    // as 104 is even, and that of order 4 is closed until day 102.
    return isAlwaysOpen(dungeon) || (server_.today() + dungeon.order) % 2 == 0;
  }

  // Makes an empty entry for a dungeon that has none yet. The result is a reference, so callers
  // raise the stored counts through it.
  DailyProgress::Today& todayOf(Player& player, int id) {
    return player.of<DailyDungeons>().all[id].today.on(server_.today());
  }
  int countLeft(Player& player, int id) {
    constexpr int kChallenges = 2;
    const DailyProgress::Today& today = todayOf(player, id);
    // Each purchase adds one challenge to the two of the day: after one purchase and two fights, 2
    // + 1 - 2 leaves 1.
    return kChallenges + today.bought - today.fights;
  }

  Value describe(Player& player, int id) {
    return Value::record({{"id", id},
                          {"left_time", countLeft(player, id)},
                          {"buy_time", todayOf(player, id).bought},
                          {"thru_num", player.of<DailyDungeons>().all[id].passed}});
  }
  void tell(Player& player, int id) {
    player.push(Cmd::daily_update, Value::record({{"daily_dup", describe(player, id)}}));
  }

  Value list(Player& player, const Value&) {
    Value::List open;
    Value::List byTime;
    for (const DailyDungeonConfigRow& dungeon : DailyDungeonConfig.getRows()) {
      if (!isOpen(dungeon)) continue;
      open.push_back(describe(player, static_cast<int>(dungeon.id)));
      // Dungeons that are open only every other day are also listed by id alone, beside their full
      // description.
      if (!isAlwaysOpen(dungeon)) byTime.push_back(dungeon.id);
    }
    return Value::record({{"code", 0}, {"daily_dup_info", open}, {"dup_ids_tmr", byTime}});
  }

  /// The stage of a difficulty; 0 when the player can't fight there.
  int findStage(Player& player, int id, int difficulty) {
    const auto* dungeon = DailyDungeonConfig.find(id);
    if (!dungeon || !isOpen(*dungeon) || countLeft(player, id) <= 0) return 0;
    // One difficulty beyond the highest passed may be tried, but never more than there are: with 3
    // passed that is 4, and with 10 of 10 passed it stays 10.
    const int reached = std::min(player.of<DailyDungeons>().all[id].passed + 1,
                                 static_cast<int>(dungeon->dup_id_list.size()));
    if (difficulty < 1 || difficulty > reached) return 0;
    // Difficulties count from 1 and the list from 0. The check above keeps the index inside the
    // list.
    const auto stage = dungeon->dup_id_list[static_cast<std::size_t>(difficulty) - 1];
    const auto progress = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    // Even an unlocked difficulty needs enough progress in the main dungeon.
    return progress < DungeonConfig.dup_limit(stage) ? 0 : static_cast<int>(stage);
  }

  /// Where monsters have a trait, those who suit it are worth a tenth more, and all others as much less.
  static void weigh(Lineup& lineup, const DailyDungeonConfigRow& dungeon) {
    constexpr int kOneRace = 1;
    // An empty lineup has to leave here, as its size is the divisor below.
    if (dungeon.limit == kOneRace || lineup.fighters.empty()) return;
    const auto isSuited = [&dungeon](const Lineup::Fighter& fighter) {
      return std::ranges::count(dungeon.eff_att, fighter.companion) > 0;
    };
    const auto suited = std::ranges::count_if(lineup.fighters, isSuited);
    // The percentage runs from 90 with nobody suited to 110 with everybody. With 3 of 5 suited it
    // is 90 + 60 / 5 = 102, so a power of 1000 becomes 1020. The division is between whole
    // numbers: 2 of 3 give 90 + 13 = 103.
    lineup.power = lineup.power * (90 + 20 * suited / std::ssize(lineup.fighters)) / 100;
  }

  Value challenge(Player& player, const Value& request) {
    constexpr int kFirstLineup = 1;
    const int id = request["id"].toInt<int>();
    const int difficulty = request["difficulty"].toInt<int>();
    const int stage = findStage(player, id, difficulty);
    if (stage == 0) return code(kFailed);
    // Each dungeon has two lineups, one for the first difficulty and one for all the others:
    // dungeon 3 uses 301 for difficulty 1 and 300 from 2 on.
    const int lineup = id * 100 + (difficulty == 1 ? kFirstLineup : 0);
    Lineup own = lineupOf(player, lineup);
    if (const int reason = callAssists(server_, player, request["help"], own, lineup)) return code(reason);
    // Weighed after the assists were called, so that the lineup is taken as they leave it. The
    // dungeon is known to exist, or findStage would have given 0.
    weigh(own, *DailyDungeonConfig.find(id));
    const auto outcome = server_.battles.start(player, {.challenger = own,
                                                        .defender = monstersOf(stage),
                                                        .scene = stage,
                                                        .isSkipped = request["plays"].toInt() == 0,
                                                        .award = DungeonConfig.award(stage),
                                                        .source = E_SOURCE::DAILY_DUNGEON});
    const Value reply = Value::record({{"code", outcome.code}, {"res", outcome.isVictory ? 1 : 0}});
    // A defeat ends here and costs no challenge.
    if (outcome.code != 0 || !outcome.isVictory) return reply;
    ++todayOf(player, id).fights;
    int& passed = player.of<DailyDungeons>().all[id].passed;
    // Winning an easier difficulty again must not lower what has been reached.
    passed = std::max(passed, difficulty);
    tell(player, id);
    return reply;
  }

  Value buy(Player& player, const Value& request) {
    constexpr int kPrivilege = 6;
    constexpr int kChallenges = 1;
    constexpr int kPrices = 996;
    const int id = request["id"].toInt<int>();
    const auto* dungeon = DailyDungeonConfig.find(id);
    const auto vip = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP);
    int& bought = todayOf(player, id).bought;
    // How many challenges may be bought in a day depends on the VIP level.
    const bool isAllowed = bought < VipConfig.findPrvgeCount(vip, kPrivilege, kChallenges);
    if (!dungeon || !isOpen(*dungeon) || !isAllowed) return code(kFailed);
    // Prices go by steps that count from 1, so with none bought yet the first step is asked.
    const Triple& price = stepOf(ShopConfig.discount_price(kPrices), bought + 1);
    if (const int result = player.spend({price})) return code(result);
    // Counted only once the price is paid; countLeft rises by one with it.
    ++bought;
    tell(player, id);
    return code(0);
  }

  Value sweep(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    const int difficulty = request["difficulty"].toInt<int>();
    const int stage = findStage(player, id, difficulty);
    // findStage also lets through the next difficulty, which is not yet won. A sweep needs one
    // that has been passed.
    if (stage == 0 || difficulty > player.of<DailyDungeons>().all[id].passed) return code(kFailed);
    if (const int result = player.spend({tools(kSweepTicket)})) return code(result);
    const auto& award = DungeonConfig.award(stage);
    // No battle takes place, so the award is granted here, and passed stays as it is.
    player.grant(award, E_SOURCE::DAILY_DUNGEON);
    ++todayOf(player, id).fights;
    tell(player, id);
    return Value::record({{"code", 0}, {"awards", listGains(award)}});
  }
};

const FeatureEntry<DailyDungeon> dailyDungeonEntry;

}  // namespace
}  // namespace server
