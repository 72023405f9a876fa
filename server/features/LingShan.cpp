/*
 * Runs a climb of successive battles for each player, kept in his LingShanBook beside the day's
 * count of attempts. The first fight request only sets out and picks a rival, and later ones do
 * battle. A victory waits for openTreasure, which either meets the next rival or ends the way.
 * Leaving puts the state back to NotStarted, so a climb may outlast the day on which it began. HP
 * on both sides carries over from battle to battle, and the requests that change it push the new
 * state to the client.
 */
#include <algorithm>
#include <cmath>

#include "config/BowLundaoConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/EventRecords.h"
#include "server/Feature.h"
#include "server/Lineups.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Rivals.h"
#include "types/AttrType.h"
#include "types/LingShanType.h"

using engine::Value;

namespace server {
namespace {

/// A way up the mountain: one opponent after another, on one pool of HP.
struct LingShanClimb {
  int state = E_LING_SHAN_STATE::NotStarted;
  int round = 0;
  // Filled once by setOut; after that only battles change it, so damage taken in one round is
  // still there in the next.
  Lineup::Hp own{};
  std::int64_t power = 0;  // that the player could set out with
  int rival = 0;           // his id
  // Its HP is what the rival has left, so a battle that ends without victory goes on from there
  // the next time.
  Lineup lineup;           // the rival's
  bool isSeen = true;      // the player knows of his last victory
  // A running sum for the summary on leaving. The things themselves are granted as each treasure
  // is opened.
  std::vector<Triple> won;
};
KEPT(LingShanClimb, state, round, own, power, rival, lineup, isSeen, won)

struct LingShanBook {
  struct Today {
    int begun = 0;
    int bought = 0;
  };
  // Only these counts belong to a day; the climb below carries no date.
  Daily<Today> today;
  LingShanClimb climb;
};
KEPT(LingShanBook::Today, begun, bought)
KEPT(LingShanBook, today, climb)

/// Players climb the Lingshan, fight whoever has tea there, and find a treasure after each victory.
class LingShan : public Feature {
 public:
  explicit LingShan(GameServer& server) : Feature(server) {
    commands<LingShan>({
        {Cmd::lingshan_info, &LingShan::show},
        {Cmd::lingshan_battle, &LingShan::fight},
        {Cmd::lingshan_treasure, &LingShan::openTreasure},
        {Cmd::lingshan_rival, &LingShan::tellRival},
        {Cmd::lingshan_leave, &LingShan::leave},
        {Cmd::lingshan_seen, &LingShan::see},
    });
    // The attempts left depend on the day, so clients would go on showing yesterday's number
    // without this push.
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players()) tell(*player);
    };
    eachMidnight(server, {this, tellEverybody});
  }

  /// The shop has sold another attempt.
  void onDone(Player& player, int command, const Value& request, const Value&) override {
    if (command != Cmd::shop_buy || request["id"] != BowLundaoConfig.ShopBuyId) return;
    // One purchase can hold several attempts, so the count grows by the number bought and not by
    // one.
    player.of<LingShanBook>().today.on(server_.today()).bought += request["num"].toInt<int>();
    tell(player);
  }

 private:
  int countLeft(Player& player) {
    const LingShanBook::Today& today = player.of<LingShanBook>().today.on(server_.today());
    // Bought attempts raise the limit for this day only. With a MaxNum of 2, one bought and two
    // begun, 2 + 1 - 2 leaves one.
    return BowLundaoConfig.MaxNum + today.bought - today.begun;
  }

  static Lineup lineupFor(Player& player) { return lineupOf(player, E_DEPLOY_TYPE::LING_SHAN); }

  /// With the best that he has: the way is no easier for who leaves some of it at home.
  static std::int64_t powerOf(Player& player) {
    // Looks at the strongest lineup he could field, not only the one he has deployed; the larger
    // of the two powers sets the strength of the rivals.
    const StoredLineup best = strongestLineup(player, E_DEPLOY_TYPE::LING_SHAN);
    return std::max(lineupFor(player).power, lineupOf(player, best).power);
  }

  /// Enough for all rounds, if luck helps.
  static Lineup::Hp poolOf(Player& player) {
    constexpr double kFights = 7.5;
    // The pool rests on the deployed lineup, unlike powerOf. If hpOf gives 1000, he sets out with
    // 7500 for the whole way.
    const auto hp = std::llround(kFights * static_cast<double>(hpOf(lineupFor(player).power)));
    return {hp, hp};
  }

  Value describe(Player& player) {
    const LingShanClimb& climb = player.of<LingShanBook>().climb;
    const bool isClimbing = climb.state != E_LING_SHAN_STATE::NotStarted;
    // Before a climb, the client sees the pool that he would get if he set out now with his
    // present lineup.
    const Lineup::Hp own = isClimbing ? climb.own : poolOf(player);
    Value::Record run{{"battle_round", climb.round}, {"hp_left", own.left}, {"hp_max", own.most}};
    // Without a rival the opponent's fields are left out altogether. Where there is one, meet has
    // set his HP along with his id, and the lines below rely on that when they dereference it.
    if (const Player* const other = server_.findPlayer(climb.rival)) {
      const Value rival = other->describe();
      for (const char* field : {"player_id", "nick", "sex", "dh"}) run[field] = rival[field];
      run["opp_hp_left"] = climb.lineup.hp->left;
      run["opp_hp_max"] = climb.lineup.hp->most;
      run["opp_power"] = climb.lineup.power;
    }
    return Value::record({{"code", 0},
                          {"left_time", countLeft(player)},
                          {"state", climb.state},
                          {"bat_res", climb.isSeen ? 1 : 0},
                          {"battle_info", Value::list({run})}});
  }
  void tell(Player& player) { player.push(Cmd::lingshan_info, describe(player)); }
  Value show(Player& player, const Value&) { return describe(player); }

  // --- opponents ---

  /// Each is known better than the one before, and stronger, measured by the player as he set out.
  void meet(LingShanClimb& climb, int round) {
    // Shares of the player's power in the first and the last round, with equal steps between. With
    // 14 rounds a step is 0.65 / 13 = 0.05, so round 2 asks for 0.45.
    constexpr double kFirst = 0.4;
    constexpr double kLast = 1.05;
    const auto rounds = static_cast<int>(BowLundaoConfig.MaxId());
    // A copy, as sorting must not change the order of the server's own list, whose first entry and
    // order other features use.
    std::vector<Player*> rivals = server_.neighbours;
    std::ranges::sort(rivals, {}, [](const Player* rival) {
      return rival->has(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER);
    });
    // Spreads the rounds evenly over the sorted rivals. With 28 rivals and 14 rounds, round 1
    // takes place 0, round 2 place 2 and round 14 place 26. The product comes before the division,
    // as whole numbers would otherwise round to 0.
    const auto place = static_cast<std::size_t>(round - 1) * rivals.size() / static_cast<std::size_t>(rounds);
    const double share = kFirst + (kLast - kFirst) * (round - 1) / (rounds - 1);
    const auto power = std::llround(static_cast<double>(climb.power) * share);
    climb.round = round;
    climb.state = E_LING_SHAN_STATE::Fighting;
    climb.rival = rivals[place]->id;
    // The rival lends his person, but his lineup is made for the computed power and not for his
    // own.
    climb.lineup = rivalOf(*rivals[place], power);
    climb.lineup.hp = {hpOf(power), hpOf(power)};
  }

  Value tellRival(Player& player, const Value& request) {
    const LingShanClimb& climb = player.of<LingShanBook>().climb;
    Player* const rival = server_.findPlayer(climb.rival);
    // Answers only about the rival he faces now; a request with an id from an earlier round gets
    // kNobody.
    if (!rival || request["player_id"] != rival->id) return code(kNobody);
    return Value::record({{"code", 0}, {"opp_bat_info", describeRival(*rival, climb.lineup)}});
  }

  /// The first time it begins the climb.
  Value fight(Player& player, const Value&) {
    LingShanClimb& climb = player.of<LingShanBook>().climb;
    // No battle takes place in this call. The client gets the rival first and has to ask again to
    // fight him.
    if (climb.state == E_LING_SHAN_STATE::NotStarted) return setOut(player, climb);
    // With his HP used up he stays in the Fighting state, from which he can still leave.
    if (climb.state != E_LING_SHAN_STATE::Fighting || climb.own.left <= 0) return code(kFailed);
    // The lineup is read anew for each battle, so he may rearrange it on the way, but the HP comes
    // from the climb and is not refilled by that.
    Lineup own = lineupFor(player);
    own.hp = climb.own;
    const auto outcome = server_.battles.start(player, {.challenger = own, .defender = climb.lineup});
    // A battle that could not start changes neither side's HP nor the state.
    if (outcome.code != 0) return code(outcome.code);
    climb.own.left = outcome.hpLeft;
    climb.lineup.hp->left = outcome.defenderHpLeft;
    if (outcome.isVictory) {
      climb.state = E_LING_SHAN_STATE::UngetTreasure;
      climb.isSeen = false;
      // Kept outside the climb, so that leaving does not erase it; the board at the end reads it.
      int& best = player.of<EventRecords>().lingshanRound;
      best = std::max(best, climb.round);
    }
    tell(player);
    return code(0);
  }

  Value setOut(Player& player, LingShanClimb& climb) {
    if (countLeft(player) <= 0) return code(kFailed);
    // The attempt counts from the moment of setting out, and leaving early does not give it back.
    ++player.of<LingShanBook>().today.on(server_.today()).begun;
    // Replaces the whole climb, including the old winnings. It has to come before meet, which
    // takes the rival's strength from the power stored here.
    climb = {.own = poolOf(player), .power = powerOf(player)};
    meet(climb, 1);
    tell(player);
    return code(0);
  }

  /// The client has shown how he won.
  Value see(Player& player, const Value&) {
    player.of<LingShanBook>().climb.isSeen = true;
    return Value::record({{"code", 0}, {"bat_res", 1}});
  }

  // --- what it brings ---

  static std::vector<Triple> treasureOf(int round) {
    struct Tier {
      int crystals;
      int drop;  // a key of `DropConfig`
    };
    constexpr Tier kTiers[] = {{10, 2}, {30, 4}, {80, 6}};
    // The clamp keeps the index inside the table: a box of 0 counts as 1 and a box of 5 as 3. Box
    // 2 brings 30 crystals and a draw from drop 4.
    const auto tier = static_cast<std::size_t>(std::clamp<std::int64_t>(BowLundaoConfig.box(round), 1, 3));
    const auto& [crystals, drop] = kTiers[tier - 1];
    return {{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_CRYSTAL, static_cast<double>(crystals)},
            drawDrop(drop)};
  }

  Value openTreasure(Player& player, const Value&) {
    LingShanClimb& climb = player.of<LingShanBook>().climb;
    if (climb.state != E_LING_SHAN_STATE::UngetTreasure) return code(kFailed);
    // Drawn once and held, as a second call would draw something else and the sum would differ
    // from what he gets.
    const std::vector<Triple> treasure = treasureOf(climb.round);
    addTriples(climb.won, treasure);
    if (climb.round >= BowLundaoConfig.MaxId()) {
      climb.state = E_LING_SHAN_STATE::Done;
    } else {
      // Without a power each later rival would be given a share of 0.
      if (climb.power == 0) climb.power = powerOf(player);  // he set out before it was kept
      meet(climb, climb.round + 1);
    }
    tell(player);
    player.grant(treasure, E_SOURCE::SOURCE_LUNDAO_ACK);
    return code(0);
  }

  /// Nobody goes home without a cup of tea.
  Value leave(Player& player, const Value&) {
    const Triple tea{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SPIRIT_CRYSTAL, 10};
    LingShanClimb& climb = player.of<LingShanBook>().climb;
    // A treasure still waiting has to be opened before he can go.
    const bool canLeave =
        climb.state == E_LING_SHAN_STATE::Fighting || climb.state == E_LING_SHAN_STATE::Done;
    if (!canLeave) return code(kFailed);
    // Takes the winnings out and resets the climb in one step, which makes the next fight request
    // set out again.
    std::vector<Triple> won = std::exchange(climb, {}).won;
    addTriples(won, {tea});
    // Only the tea is granted here, as the treasures in the list were paid when he opened them.
    player.grant({tea});
    tell(player);
    return Value::record({{"code", 0}, {"ttl_awards", listGains(won)}});
  }
};

const FeatureEntry<LingShan> lingShanEntry;
const BoardEntry lingShanBoardEntry(17, [](Player& player) {
  const int round = player.of<EventRecords>().lingshanRound;
  return Standing{.score = static_cast<double>(round), .second = round};
});

}  // namespace
}  // namespace server
