/*
 * Remembers a player's arena battles and tells him of them. recordBattle gives both sides the same
 * record and sends the defender his list; if he is away, a flag makes enter send it on his return.
 * The feature also drives the arenas by the clock: payAll runs at midnight, and wait keeps a timer
 * going that brings challenges to those who play. computerOf and pay help the arenas with
 * opponents and awards.
 */
#include <algorithm>
#include <deque>
#include <string>
#include <utility>

#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/Battles.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Neighbours.h"
#include "server/Player.h"
#include "server/RankPay.h"
#include "server/World.h"
#include "types/AttrType.h"

using engine::Value;

namespace server {
namespace {

/// The newest first.
struct ArenaRecords {
  std::deque<Value> all;
  bool areNew = false;  // he has been challenged while he was away
};
KEPT(ArenaRecords, all, areNew)

Value listRecords(Player& player) {
  const auto& all = player.of<ArenaRecords>().all;
  return Value::record({{"code", 0}, {"battle_rec_list", Value::List(all.begin(), all.end())}});
}

// A side without a player counts as 0. This is the DH_ID attribute; the old and new rank in a
// record come from the battle itself, as first and second.
std::int64_t rankOf(const Player* player) {
  return player ? player->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID) : 0;
}

/// Tells players of their battles in the arenas.
class ArenaBattles : public Feature {
 public:
  explicit ArenaBattles(GameServer& server) : Feature(server) {
    commands<ArenaBattles>({{Cmd::arena_battles, &ArenaBattles::list}});
    eachMidnight(server, {this, [this] { payAll(); }});
    wait();
  }

  /// Once his client knows who he is.
  void enter(Player& player) override {
    if (!std::exchange(player.of<ArenaRecords>().areNew, false)) return;
    // The list is made when the callback runs, so it also holds what is recorded until then. The
    // player is held by reference and must still exist at that time.
    server_.at(server_.now(), {this, [&player] { player.push(Cmd::arena_battles, listRecords(player)); }});
  }

 private:
  void payAll() {
    trainNeighbours(server_);
    // True on the midnight that begins a week: if days 13 and 14 lie in different weeks, the old
    // week is paid when today is 14.
    if (weekOf(server_.today()) != weekOf(server_.today() - 1)) {
      payWeekInRankArena(server_);
      payLadder(server_);
    }
    payDayInRankArena(server_);  // its points count for the new week
  }

  /// Now and then somebody challenges those who play.
  void wait() {
    constexpr double kPause = 2400;
    const auto challenge = [this] {
      // Each run plans the next one first, 2400 seconds (40 minutes) later, so one timer is
      // pending at a time.
      wait();
      for (const auto& [account, player] : server_.players()) {
        if (!player->session) continue;
        attackOnLadder(server_, *player);
        attackInRankArena(server_, *player);
      }
    };
    server_.world.agenda.after(kPause, {this, challenge});
  }

  Value list(Player& player, const Value&) { return listRecords(player); }
};

const FeatureEntry<ArenaBattles> arenaBattlesEntry;

}  // namespace

void recordBattle(GameServer& server, const ArenaBattle& battle) {
  constexpr std::size_t kKept = 20;
  Value report = server.battles.find(battle.id);
  report.set("round_info", Value::List());  // whoever wants to see it asks for it
  const Value record = Value::record({{"battle_data", report},
                                      {"a_dh", rankOf(battle.attacker)},
                                      {"b_dh", rankOf(battle.defender)},
                                      {"battle_time", static_cast<std::int64_t>(server.world.agenda.now())},
                                      {"battle_type", static_cast<int>(battle.arena)},
                                      {"a_old_rank", battle.first},
                                      {"a_new_rank", battle.second}});
  for (Player* const player : {battle.attacker, battle.defender}) {
    if (!player) continue;
    auto& all = player->of<ArenaRecords>().all;
    all.push_front(record);
    // One record comes in per call, so dropping one is enough to stay at 20.
    if (all.size() > kKept) all.pop_back();
  }
  if (!battle.defender) return;
  // With a session he gets the list right below and nothing is left to tell; without one the flag
  // waits for enter, which clears it.
  battle.defender->of<ArenaRecords>().areNew = !battle.defender->session;
  battle.defender->push(Cmd::arena_battles, listRecords(*battle.defender));
}

Lineup computerOf(int stage, std::int64_t power) {
  constexpr double kToughness = 1.55;  // he has no talismans
  Lineup computer = monstersOf(stage);
  computer.power = power;
  // If hpOf gives 1001, he has 1551: the product 1551.55 loses its fraction.
  const auto hp = static_cast<std::int64_t>(static_cast<double>(hpOf(power)) * kToughness);
  computer.hp = {.left = hp, .most = hp};
  return computer;
}

void pay(GameServer& server, Player& player, const char* title, int rank, const std::vector<Triple>& award) {
  // A neighbour is granted the award at once and his rank isn't used; anybody else gets it as the
  // gifts of a message.
  if (server.isNeighbour(player)) return player.grant(award);  // with the points that count for the week
  pay(server, player, rank,
      {.title = title,
       .sender = "斗法台",
       .content = "你名列第[1]位，这是你应得的一份，请收好。",
       .gifts = award});
}

}  // namespace server
