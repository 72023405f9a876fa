/*
 * Runs two towers with one set of handlers, which read whatever differs between them from a row of
 * a constant table. A fight is accepted for the floor just above the highest one beaten, and
 * victory moves that mark up. A sweep repeats the award of a beaten floor for a ticket, within a
 * daily allowance that shop purchases raise. The mark and the day's counts are kept with the
 * player. The record that answers a query is also pushed after each change and, at midnight, to
 * all players on the server's list.
 */
#include "config/MkMonsterDupConfig.h"
#include "config/TsMonsterDupConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/TowerClimb.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

struct Floor {
  int stage = 0;  // 0 when there is none
  std::vector<Triple> firstAward = {};
  std::vector<Triple> sweepAward = {};
};

// The two config tables have row types of their own but share these column names, hence a
// template. A number without a row gives stage 0, which `challenge` refuses.
template <class Table>
Floor findFloor(const Table& table, int floor) {
  const auto* row = table.find(floor);
  return row ? Floor{static_cast<int>(row->dup_id), row->first_thru, row->show_award} : Floor();
}

/// What differs between the towers.
struct Tower {
  // A pointer to a member, so that one constant row serves all players: `climbOf` applies it to
  // the `TowerClimbs` of the player at hand.
  TowerClimb TowerClimbs::*climb;
  Floor (*floor)(int number);
  int state;
  int sweep;
  int battle;
  const char* passed;
  int lineup;
  int sweepsForSale;
  int sourceOfSweep;
};

// The handlers registered below keep references to these rows, so the table must outlive them; a
// local or temporary copy wouldn't do.
const Tower kTowers[] = {
    {.climb = &TowerClimbs::ancientTower,
     .floor = [](int number) { return findFloor(TsMonsterDupConfig, number); },
     .state = Cmd::ancient_tower,
     .sweep = Cmd::ancient_tower_sweep,
     .battle = Cmd::ancient_tower_fight,
     .passed = "ts_id",
     .lineup = E_DEPLOY_TYPE::MONSTER_DUP,
     .sweepsForSale = 988,
     .sourceOfSweep = E_SOURCE::MONSTER_WIPE},
    {.climb = &TowerClimbs::treasureCaves,
     .floor = [](int number) { return findFloor(MkMonsterDupConfig, number); },
     .state = Cmd::treasure_caves,
     .sweep = Cmd::treasure_caves_sweep,
     .battle = Cmd::treasure_caves_fight,
     .passed = "mk_id",
     .lineup = E_DEPLOY_TYPE::ATTENDANT,
     .sweepsForSale = 987,
     .sourceOfSweep = E_SOURCE::SOURCE_MK_MON_FAST},
};

/// The two towers: floors that are beaten in order, and a few sweeps a day of those that have been.
class Towers : public Feature {
 public:
  explicit Towers(GameServer& server) : Feature(server) {
    for (const Tower& tower : kTowers) {
      server.take(tower.state, typeid(Towers),
                  [this, &tower](Player& player, const Value&) { return describe(player, tower); });
      server.take(tower.sweep, typeid(Towers), [this, &tower](Player& player, const Value& request) {
        return sweep(player, tower, request["floor"].toInt<int>());
      });
      server.take(tower.battle, typeid(Towers), [this, &tower](Player& player, const Value& request) {
        return challenge(player, tower, request["floor"].toInt<int>());
      });
    }
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players()) {
        for (const Tower& tower : kTowers) tell(*player, tower);
      }
    };
    eachMidnight(server, {this, tellEverybody});
  }

  /// The shop has sold a sweep.
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    if (command != Cmd::shop_buy) return;
    for (const Tower& tower : kTowers) {
      if (request["id"] != tower.sweepsForSale) continue;
      // It goes into today's entry, the same one that `countSweeps` reads, so the new sweeps can
      // be used at once.
      todayOf(player, tower).bought += request["num"].toInt<int>();
      tell(player, tower);
    }
  }

 private:
  static TowerClimb& climbOf(Player& player, const Tower& tower) {
    return player.of<TowerClimbs>().*tower.climb;
  }
  TowerClimb::Today& todayOf(Player& player, const Tower& tower) {
    return climbOf(player, tower).today.on(server_.today());
  }
  // What is bought adds to the three of the day: with 2 bought and 4 used, 3 + 2 - 4 leaves 1.
  int countSweeps(Player& player, const Tower& tower) {
    constexpr int kADay = 3;
    const TowerClimb::Today& today = todayOf(player, tower);
    return kADay + today.bought - today.sweeps;
  }

  Value describe(Player& player, const Tower& tower) {
    return Value::record({{"code", 0},
                          {tower.passed, climbOf(player, tower).passed},
                          {"fast_times", countSweeps(player, tower)}});
  }
  void tell(Player& player, const Tower& tower) { player.push(tower.state, describe(player, tower)); }

  Value challenge(Player& player, const Tower& tower, int number) {
    // A reference, so that the assignment after the victory lands in the player's stored climb.
    int& passed = climbOf(player, tower).passed;
    const Floor floor = tower.floor(number);
    // With 4 floors passed, only number 5 gets through. This keeps the order of the floors and
    // also keeps a first award from being won twice.
    if (floor.stage == 0 || number != passed + 1) return code(kFailed);
    const auto outcome = server_.battles.start(player, {.challenger = lineupOf(player, tower.lineup),
                                                        .defender = monstersOf(floor.stage),
                                                        .scene = floor.stage,
                                                        .award = floor.firstAward,
                                                        .source = E_SOURCE::ACK_DUP});
    // A battle that was fought and lost leaves here with code 0; the mark stays where it was and
    // nothing is pushed.
    if (outcome.code != 0 || !outcome.isVictory) return code(outcome.code);
    passed = number;
    tell(player, tower);
    return code(0);
  }

  Value sweep(Player& player, const Tower& tower, int number) {
    // The lower bound is needed because 0 and negative numbers would pass the comparison with the
    // highest floor.
    const bool isPassed = number >= 1 && number <= climbOf(player, tower).passed;
    if (!isPassed || countSweeps(player, tower) <= 0) return code(kFailed);
    // The floor and the allowance have been checked by now, so a refused request costs no ticket.
    // The award and the count follow only when the ticket has been paid.
    if (const int result = player.spend({tools(kSweepTicket)})) return code(result);
    const Floor floor = tower.floor(number);
    player.grant(floor.sweepAward, tower.sourceOfSweep);
    ++todayOf(player, tower).sweeps;
    tell(player, tower);
    return Value::record({{"code", 0}, {"awards", listGains(floor.sweepAward)}});
  }
};

const FeatureEntry<Towers> towersEntry;

}  // namespace
}  // namespace server
