/*
 * Keeps a ladder of 3000 places and lets players fight for them. A place is stored only in its
 * holder's Seat; one that is found in no seat belongs to a computer, whose strength comes from the
 * bracket. Challenges by players and attacks by neighbours both end in settle, which moves the
 * seats and records the battle, while practice and sweeps leave the ladder alone. No two players
 * may hold the same place, since holderOf returns the first one it meets.
 */
#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "config/BowSsDailyAwardsConfig.h"
#include "config/BowSsSloganConfig.h"
#include "config/BowSsWeekAwardsConfig.h"
#include "config/DungeonConfig.h"
#include "config/SystemParamConfig.h"
#include "data/tables/Steps.h"
#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/EventRecords.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Rivals.h"
#include "server/fight/Lineup.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kLast = 3000;
constexpr Triple kPoints{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::BOW_SS_SCORE};
// Sent when the place is out of range, the player's own, or no longer held by whom he saw there.
constexpr int kMoved = 125;
constexpr int kNoAttempts = 126;

/// What a player has in the rank arena.
struct Seat {
  int place = 0;  // 0 for none
  int slogan = 1;
  std::string words;  // of his own
};
KEPT(Seat, place, slogan, words)

Seat& seatOf(Player& player) { return player.of<Seat>(); }

/// He has won the place, or begins there.
void sit(Player& player, int place) {
  seatOf(player).place = place;
  // The best place so far, 0 while there is none. After 500, place 700 changes nothing and 320
  // becomes the new best.
  int& best = player.of<EventRecords>().arenaPlace;
  if (best == 0 || place < best) best = place;
}

/// Null where a computer holds the place.
Player* holderOf(const GameServer& server, int place) {
  // Goes through the players on each call. Place 0 finds nobody, because it stands for having no
  // place and many can share it.
  for (const auto& [account, player] : server.players()) {
    if (place != 0 && seatOf(*player).place == place) return player.get();
  }
  return nullptr;
}

const BowSsDailyAwardsConfigRow& bracketAt(int place) {
  const auto& rows = BowSsDailyAwardsConfig.getRows();
  // A place without a bracket gets the last row, so callers have no null to check; the table must
  // have rows.
  const auto* const row = bracketOf(rows, &BowSsDailyAwardsConfigRow::rank_name, place);
  return row ? *row : rows.back();
}

/// Computers are as strong as their place says.
Lineup defenderOf(const GameServer& server, int place) {
  if (Player* const holder = holderOf(server, place)) return lineupOf(*holder, E_DEPLOY_TYPE::BOW_SS_DEF);
  const auto stage = static_cast<int>(bracketAt(place).def_dungeon);
  return computerOf(stage, DungeonConfig.commend_power(stage));
}

/// The first place where somebody of this power meets nobody who is stronger.
int findPlace(const GameServer& server, std::int64_t power) {
  // Takes the first bracket whose computers ask for no more than this power, then walks down from
  // its first place to one that no player holds: if 101 and 102 are held, the answer is 103.
  for (const BowSsDailyAwardsConfigRow& row : BowSsDailyAwardsConfig.getRows()) {
    if (DungeonConfig.commend_power(row.def_dungeon) > power) continue;
    int place = static_cast<int>(row.rank_name.front());
    while (holderOf(server, place)) ++place;
    return place;
  }
  // Too weak for every bracket: the search goes upwards from the last place.
  int place = kLast;
  while (holderOf(server, place)) --place;
  return place;
}

/// A victory over a better place swaps the two. Who loses his to somebody without any starts again at the
/// foot.
void settle(GameServer& server, Player& attacker, Player* defender, int place, std::int64_t battle,
            bool isWon) {
  const int before = seatOf(attacker).place;
  // When 50 beats 20, the defender gets 50 and the attacker 20. A defeat, or a victory over a
  // worse place, moves nobody.
  if (isWon && (before == 0 || place < before)) {
    // He leaves before the winner sits down, so the place never has two holders. If the attacker
    // had none, this sets 0, and the search below then finds the winner's place taken.
    if (defender) seatOf(*defender).place = before;
    sit(attacker, place);
    if (defender && before == 0) seatOf(*defender).place = findPlace(server, 0);
  }
  // Defeats are recorded too; the second place is read after the swap, so it equals the first when
  // nobody moved.
  recordBattle(server, {.arena = Arena::ranks,
                        .id = battle,
                        .attacker = &attacker,
                        .defender = defender,
                        .first = before,
                        .second = seatOf(attacker).place});
}

/// The rank arena: 3000 places, which are held by players and computers and won from each other.
class RankArena : public Feature {
 public:
  explicit RankArena(GameServer& server) : Feature(server) {
    commands<RankArena>({
        {Cmd::arena_places, &RankArena::list},
        {Cmd::my_slogan, &RankArena::tellSlogan},
        {Cmd::set_slogan, &RankArena::setSlogan},
        {Cmd::arena_opponent, &RankArena::describe},
        {Cmd::arena_fight, &RankArena::challenge},
        {Cmd::arena_practice, &RankArena::practise},
        {Cmd::arena_sweep, &RankArena::sweep},
    });
    BoardEntry(18, [](Player& player) {
      // Turned round so that a higher score is better: place 1 gives 3000, place 3000 gives 1, and
      // no place gives 0.
      const int place = seatOf(player).place;
      return Standing{.score = place == 0 ? 0.0 : kLast + 1 - place, .place = place, .second = place};
    });
    BoardEntry(19, [](Player& player) {
      const std::int64_t score = player.has(kPoints.type, kPoints.id);
      return Standing{.score = static_cast<double>(score), .second = score};
    });
  }

  void onStart() override {
    // The first neighbour stands for all: once he has a place, they aren't seated again.
    if (!server_.neighbours.empty() && seatOf(*server_.neighbours.front()).place == 0) settleNeighbours();
  }

  /// Who has come far has been here before.
  void enter(Player& player) override {
    if (!player.isNewcomer && seatOf(player).place == 0) seat(player);
  }

 private:
  void seat(Player& player) const {
    const std::int64_t power = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
    sit(player, findPlace(server_, power));
  }

  /// The strongest choose first.
  void settleNeighbours() {
    // This also keeps the remainder below from dividing by zero.
    if (BowSsSloganConfig.getRows().empty()) return;  // a test goes without tables
    std::vector<Player*> all = server_.neighbours;
    std::ranges::sort(all, std::greater(), [](const Player* player) {
      return player->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
    });
    // One after another, since findPlace passes over the places already taken in this loop.
    for (Player* const player : all) {
      seat(*player);
      // With 10 slogans, id 27 gets slogan 8.
      seatOf(*player).slogan = 1 + player->id % static_cast<int>(BowSsSloganConfig.getRows().size());
      player->grant({bracketAt(seatOf(*player).place).award.back()});
    }
  }

  // --- who stands where ---

  /// The three best, some that the player can reach, and some whom he has left behind. The better he is, the
  /// smaller are the steps.
  std::vector<int> placesAround(int own) const {
    constexpr int kAbove = 7;
    constexpr int kBelow = 4;
    // Without a place he counts as standing just behind the last one, at 3001, which gives steps
    // of 250. Place 1200 gives steps of 100.
    const int from = own == 0 ? kLast + 1 : own;
    const int step = std::max(from / 12, 1);
    std::vector<int> places{1, 2, 3};
    // Keeps the list rising, which drops repeats of the first three and anything above them; near
    // the top many candidates fall away like this.
    const auto add = [&places](int place) {
      if (place > places.back() && place <= kLast) places.push_back(place);
    };
    // From 1200 the seven ranges run from 500 to 599 up to 1100 to 1199, the farthest first,
    // because add takes only rising places.
    for (int i = kAbove; i > 0; --i) add(findHeld(from - i * step, from - (i - 1) * step - 1));
    if (own == 0) return places;
    add(own);
    for (int i = 1; i <= kBelow; ++i) add(findHeld(own + i * step, own + (i - 1) * step + 1));
    return places;
  }
  /// Between the two the place of somebody who is playing now; else the first one.
  int findHeld(int far, int near) const {
    // The far end may be the smaller or the larger number, depending on the direction, so the two
    // are ordered first. It is also the answer when nobody with a session stands in the range.
    const auto [first, last] = std::minmax(far, near);
    for (const auto& [account, player] : server_.players()) {
      const int place = seatOf(*player).place;
      if (player->session && place >= first && place <= last) return place;
    }
    return far;
  }

  Value list(Player& player, const Value&) {
    Value::List entries;
    for (const int place : placesAround(seatOf(player).place)) entries.push_back(describePlace(place));
    return Value::record({{"code", 0},
                          {"my_rank", seatOf(player).place},
                          {"ss_fightforce", lineupOf(player, E_DEPLOY_TYPE::BOW_SS_DEF).power},
                          {"ss_opp_info", entries}});
  }

  /// The client knows the computers.
  Value describePlace(int place) const {
    Player* const holder = holderOf(server_, place);
    // Player 0 marks a computer, and isThere expects that 0 back when the place is challenged.
    if (!holder) return Value::record({{"rank", place}, {"player_id", 0}});
    const Seat& seat = seatOf(*holder);
    Value entry = holder->describe();
    entry.set("rank", place);
    entry.set("ss_power", lineupOf(*holder, E_DEPLOY_TYPE::BOW_SS_DEF).power);
    entry.set("bust", holder->worn[E_ROLE_SHAPE_TYPE::FIGURE]);
    entry.set("slogan", seat.words);
    entry.set("slogan_id", seat.slogan);
    return entry;
  }

  Value describe(Player&, const Value& request) {
    Player* const other = server_.findPlayer(request["player_id"].toInt());
    if (!other) return code(kNobody);
    return Value::record(
        {{"code", 0}, {"opp_bat_info", describeRival(*other, lineupOf(*other, E_DEPLOY_TYPE::BOW_SS_DEF))}});
  }

  // --- fights ---

  /// Whether the place is still held by whom the player has seen there.
  bool isThere(const Value& request) const {
    const Player* const holder = holderOf(server_, request["rank"].toInt<int>());
    // After a swap the id no longer fits, so the player doesn't end up fighting somebody he didn't
    // choose.
    return request["player_id"] == (holder ? holder->id : 0);
  }

  static constexpr Triple kAttempt{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES, 1};
  static bool hasAttempt(const Player& player) { return player.has(kAttempt.type, kAttempt.id) > 0; }

  Value challenge(Player& player, const Value& request) {
    constexpr int kTop = 3;
    constexpr int kNearTop = 13;
    const int place = request["rank"].toInt<int>();
    const int own = seatOf(player).place;
    if (place < 1 || place > kLast || place == own || !isThere(request)) return code(kMoved);
    // Whoever stands at 14 or lower can't challenge the first three; from 13 he can.
    if (place <= kTop && own > kNearTop) return code(kFailed);
    if (!hasAttempt(player)) return code(kNoAttempts);
    Player* const defender = holderOf(server_, place);
    // Without a place any victory lifts him. The note is written before the fight and names the
    // place that a victory would bring, such as old_rank=300;new_rank=280.
    const bool rises = own == 0 || place < own;
    const std::vector<Triple>& award = bracketAt(place).drop_show;
    std::vector<Triple> comfort = award;
    // Half of the award, rounded down: 5 becomes 2 and 1 becomes 0.
    for (Triple& each : comfort) each.amount = std::floor(each.amount / 2);
    const auto outcome =
        server_.battles.start(player, {.challenger = lineupOf(player, E_DEPLOY_TYPE::BOW_SS_ATK),
                                       .defender = defenderOf(server_, place),
                                       .award = award,
                                       .comfort = comfort,
                                       .note = rises ? noteOf(own, place) : "",
                                       .source = E_SOURCE::BOW_SS});
    // A battle that didn't come about costs no attempt; one that was fought costs it, won or lost.
    if (outcome.code != 0) return code(outcome.code);
    player.spend({kAttempt});
    settle(server_, player, defender, place, outcome.id, outcome.isVictory);
    return code(0);
  }

  static std::string noteOf(int from, int to) {
    const std::string before = from == 0 ? "榜外" : std::to_string(from);
    return "old_rank=" + before + ";new_rank=" + std::to_string(to);
  }

  /// With the lineup that the player has put together for it. Nothing is won or lost.
  Value practise(Player& player, const Value& request) {
    Player* const other = server_.findPlayer(request["player_id"].toInt());
    if (!other) return code(kNobody);
    StoredLineup lineup{.talismans = {request["main_talisman"][0].toInt(), request["talismans"][0].toInt(),
                                      request["talismans"][1].toInt()},
                        .kind = E_DEPLOY_TYPE::BOW_SS_ATK};
    for (const Value& companion : request["companions"].items()) {
      lineup.companions.push_back(companion.toInt<int>());
    }
    return code(server_.battles
                    .start(player, {.challenger = lineupOf(player, lineup),
                                    .defender = lineupOf(*other, E_DEPLOY_TYPE::BOW_SS_DEF)})
                    .code);
  }

  /// Whom the player has left behind he beats without a look.
  Value sweep(Player& player, const Value& request) {
    const int place = request["rank"].toInt<int>();
    const int own = seatOf(player).place;
    const Value needs = SystemParamConfig.value(185);
    const bool mayDo = buildingLevelOf(player, E_BUILDING_TYPE::DONGFU) >= needs[0].toInt() ||
                       player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP) >= needs[1].toInt();
    if (!mayDo || place <= own || place > kLast) return code(kFailed);
    if (!hasAttempt(player)) return code(kNoAttempts);
    if (const int result = player.spend({kAttempt, tools(kSweepTicket)})) return code(result);
    // The place asked for only has to lie behind his own; the gains come from his own bracket.
    // Sweeping 900 from 200 pays what the bracket of 200 shows.
    const std::vector<Triple>& gains = bracketAt(own).drop_show;
    player.grant(gains, E_SOURCE::BOW_SS);
    return Value::record({{"code", 0}, {"awards", listGains(gains)}});
  }

  // --- what players call out ---

  Value tellSlogan(Player& player, const Value&) {
    const Seat& seat = seatOf(player);
    return Value::record({{"id", seat.slogan}, {"words", seat.words}});
  }

  Value setSlogan(Player& player, const Value& request) {
    seatOf(player).slogan = request["id"].toInt<int>();
    seatOf(player).words = request["words"].toText();
    return code(0);
  }
};

const FeatureEntry<RankArena> rankArenaEntry;

}  // namespace

int arenaPlaceOf(Player& player) { return seatOf(player).place; }

void payDayInRankArena(GameServer& server) {
  for (const auto& [account, player] : server.players()) {
    const int place = seatOf(*player).place;
    if (place != 0) pay(server, *player, "天梯每日俸银", place, bracketAt(place).award);
  }
}

/// Points are earned anew each week. Those of its last evening count, though no board has shown them.
void payWeekInRankArena(GameServer& server) {
  // The standings are complete before any points are taken, so paying one player can't change the
  // order of the others.
  std::vector<Standing> best;
  for (const auto& [account, player] : server.players()) {
    const auto points = static_cast<double>(player->has(kPoints.type, kPoints.id));
    if (points > 0) best.push_back({.player = player.get(), .score = points});
  }
  for (const Standing& each : inOrder(std::move(best))) {
    const auto* const row =
        bracketOf(BowSsWeekAwardsConfig.getRows(), &BowSsWeekAwardsConfigRow::rank_name, each.place);
    // Without a bracket there is no award, but the points are taken all the same.
    if (row) pay(server, *each.player, "天梯每周榜赏", each.place, row->award);
    each.player->spend({{kPoints.type, kPoints.id, each.score}});
  }
}

/// The one right behind him.
bool attackInRankArena(GameServer& server, Player& victim) {
  const int place = seatOf(victim).place;
  Player* attacker = nullptr;
  for (Player* const neighbour : server.neighbours) {
    const int theirs = seatOf(*neighbour).place;
    // For a victim at 40 with neighbours at 35, 52 and 60 this picks 52. A neighbour without a
    // place has 0 and never qualifies.
    if (theirs > place && (!attacker || theirs < seatOf(*attacker).place)) attacker = neighbour;
  }
  const Lineup defence = lineupOf(victim, E_DEPLOY_TYPE::BOW_SS_DEF);
  // Nothing is fought or recorded without a place to lose, a neighbour behind it and a defence.
  if (place == 0 || !attacker || defence.fighters.empty()) return false;
  const Value& report = server.battles.compute(
      {.challenger = lineupOf(*attacker, E_DEPLOY_TYPE::BOW_SS_ATK), .defender = defence});
  // Result 1 is the attacker's victory, which would send the victim from 40 to 52. The caller gets
  // true whatever the outcome.
  settle(server, *attacker, &victim, place, report["id"].toInt(), report["result"] == 1);
  return true;
}

}  // namespace server
