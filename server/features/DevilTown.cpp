/*
 * Leads a player through a hall of stages on one pool of HP and deals prize cards to whoever
 * reaches the end. enterHall opens a run, challenge fights its next stage and carries the HP of
 * both sides on, and finish or leave closes it. What is won on the way waits in the run: the last
 * battle pays it out, or leave does when the player stops early. A sweep of a cleared hall skips
 * the fights and takes tickets. Run, cards and the day's challenges are kept for each player,
 * apart from the halls he has entered and cleared.
 */
#include "server/DevilTown.h"

#include <algorithm>

#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "config/SystemParamConfig.h"
#include "data/tables/Steps.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

/// A way through a hall: its stages one after another, on one pool of HP.
struct DevilTownRun {
  // A run is over as soon as this is 0 again, so resetting the whole run is how it is closed.
  int hall = 0;              // 0 while there is none
  // An index from 0 into the stages of the hall.
  std::size_t position = 0;  // of the stage that comes next
  Lineup::Hp own{};
  // Of the stage at position only; each new stage brings its own.
  Lineup::Hp monsters{};
  std::vector<Triple> won;  // and waits for the end

  bool isUnderWay() const { return hall != 0; }
  // A lost run stays under way until the player leaves it, and keeps him out of other halls until
  // then.
  bool isLost() const { return isUnderWay() && own.left <= 0; }
};
KEPT(DevilTownRun, hall, position, own, monsters, won)

/// A prize on the table, and the card that shows it; 0 while it lies face down.
struct BonusCard {
  Triple prize;
  int place = 0;
};
KEPT(BonusCard, prize, place)

struct DevilTownState {
  // Free first visits are not counted here.
  Daily<int> challenges;  // used today
  DevilTownRun run;
  // They outlast the run that earned them, until the next deal replaces them.
  std::vector<BonusCard> cards;
};
KEPT(DevilTownState, challenges, run, cards)

/// Halls of stages that are fought in one go. The first time in a hall is free, later ones use up a
/// challenge. Who comes through chooses among cards.
class DevilTown : public Feature {
 public:
  explicit DevilTown(GameServer& server) : Feature(server) {
    commands<DevilTown>({
        {Cmd::devil_state, &DevilTown::show},
        {Cmd::devil_enter, &DevilTown::enterHall},
        {Cmd::devil_challenge, &DevilTown::challenge},
        {Cmd::devil_turn, &DevilTown::turnCards},
        {Cmd::devil_sweep, &DevilTown::sweep},
        {Cmd::devil_end, &DevilTown::leave},
    });
    const auto tellEverybody = [this] {
      for (const auto& [account, player] : server_.players())
        player->push(Cmd::devil_state, describe(*player));
    };
    eachMidnight(server, {this, tellEverybody});
  }

  // Players who aren't newcomers start with three halls entered, so these are no longer free for
  // them. The training hall is not among the cleared ones, so it can't be swept yet.
  void begin(Player& player) override {
    if (!player.isNewcomer)
      player.of<DevilTownHalls>() = {.entered = {kTrainingHall, 1, 2}, .cleared = {1, 2}};
  }

  /// Whoever was cut off sees what he has turned, and goes on.
  void enter(Player& player) override { tellCards(player); }

 private:
  // --- the state ---

  int countLeft(Player& player) {
    constexpr int kChallenges = 6;
    return kChallenges - player.of<DevilTownState>().challenges.on(server_.today());
  }

  static const std::vector<std::int64_t>& stagesOf(int hall) { return EliteDupConfig.dup_id_list(hall); }
  static int stageOf(const DevilTownRun& run) {
    // 0 means that there is no run. With a run, position must lie inside the list, which holds
    // because a victory on the last stage closes the run instead of moving on.
    return run.isUnderWay() ? static_cast<int>(stagesOf(run.hall)[run.position]) : 0;
  }

  /// Enough for a hall, if the player is as strong as its stages recommend.
  static Lineup::Hp poolOf(Player& player) {
    constexpr std::int64_t kFights = 9;
    // The pool is nine times the HP that belongs to the lineup's power: if hpOf gives 1000, the
    // run starts with 9000, both as what is left and as the most.
    const std::int64_t hp = kFights * hpOf(lineupOf(player, E_DEPLOY_TYPE::DEVIL_TOWN).power);
    return {hp, hp};
  }
  static Lineup::Hp monstersIn(int stage) {
    const std::int64_t hp = hpOf(monstersOf(stage).power);
    return {hp, hp};
  }

  /// Until his first fight he may still choose who comes along.
  static DevilTownRun& runOf(Player& player) {
    DevilTownRun& run = player.of<DevilTownState>().run;
    // Fresh means the first stage with no HP lost on either side. Once either has lost some, the
    // pool is fixed, and changing the lineup no longer refills it.
    const bool isFresh =
        run.position == 0 && run.own.left == run.own.most && run.monsters.left == run.monsters.most;
    if (run.isUnderWay() && isFresh) run.own = poolOf(player);
    return run;
  }

  Value describe(Player& player) {
    const DevilTownHalls& halls = player.of<DevilTownHalls>();
    // Through runOf, so that a fresh run shows the pool of the present lineup.
    const DevilTownRun& run = runOf(player);
    // Without a run the player sees the pool he would start with now.
    const Lineup::Hp own = run.isUnderWay() ? run.own : poolOf(player);
    return Value::record({{"code", 0},
                          {"eli_dup_id", run.hall},
                          {"dup_id", stageOf(run)},
                          {"beat_id", Value::List(halls.cleared.begin(), halls.cleared.end())},
                          {"enter_id", Value::List(halls.entered.begin(), halls.entered.end())},
                          {"left_time", countLeft(player)},
                          {"hp_max", own.most},
                          {"hp_left", own.left},
                          {"mon_hp_max", run.monsters.most},
                          {"mon_hp_left", run.monsters.left}});
  }

  static void tellLost(const Player& player) {
    // State 1 tells of a lost run, which is still there; the reply of leave has state 0 and comes
    // when it is closed.
    player.push(Cmd::devil_end, Value::record({{"code", 0}, {"state", 1}}));
  }

  Value show(Player& player, const Value&) {
    // The loss is told again whenever the state is asked for, as the run waits for the player to
    // leave.
    if (player.of<DevilTownState>().run.isLost()) tellLost(player);
    return describe(player);
  }

  // --- a run ---

  Value enterHall(Player& player, const Value& request) {
    const int id = request["id"].toInt<int>();
    const auto* hall = EliteDupConfig.find(id);
    DevilTownHalls& halls = player.of<DevilTownHalls>();
    DevilTownState& state = player.of<DevilTownState>();
    const auto progress = player.has(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::DUP_PROCESS);
    if (!hall || progress < hall->dup_limit || state.run.isUnderWay()) return code(kFailed);
    // Looked up before the hall is entered into the set below, or the first visit would cost a
    // challenge as well.
    if (halls.entered.contains(id)) {
      if (countLeft(player) <= 0) return code(kFailed);
      ++state.challenges.on(server_.today());
    }
    halls.entered.insert(id);
    state.run = {.hall = id, .own = poolOf(player)};
    // In a second step, since stageOf needs the hall of the new run to find the first stage.
    state.run.monsters = monstersIn(stageOf(state.run));
    player.push(Cmd::devil_state, describe(player));
    return code(0);
  }

  Value challenge(Player& player, const Value& request) {
    DevilTownRun& run = runOf(player);
    const int stage = stageOf(run);
    // The request must name the very stage that comes next, so one sent twice can't start a fight
    // on the following stage. Stage 0 is refused first, as without a run there is nothing to
    // match.
    if (stage == 0 || stage != request["id"].toInt() || run.isLost()) return code(kFailed);
    // With 5 stages this is position 4.
    const bool isLast = run.position + 1 == stagesOf(run.hall).size();
    const auto& award = DungeonConfig.award(stage);
    // A copy, so that a defeat or a failed start leaves the run's own list as it was.
    std::vector<Triple> won = run.won;
    addTriples(won, award);
    // The extra award is only for the first time through. It has to be decided before finish adds
    // the hall to the cleared ones.
    if (isLast && !player.of<DevilTownHalls>().cleared.contains(run.hall)) {
      addTriples(won, EliteDupConfig.ex_award(run.hall));
    }
    Lineup own = lineupOf(player, E_DEPLOY_TYPE::DEVIL_TOWN);
    Lineup monsters = monstersOf(stage);
    own.hp = run.own;
    monsters.hp = run.monsters;
    monsters.attributes.clear();  // no soldiers fight there, on neither side
    const auto outcome = server_.battles.start(player, {.challenger = own,
                                                        .defender = monsters,
                                                        .scene = stage,
                                                        .isSkipped = request["plays"].toInt() == 0,
                                                        .award = isLast ? won : award,
                                                        .paysLater = !isLast,
                                                        .source = E_SOURCE::ACK_ELI_DUP});
    if (outcome.code != 0) return code(outcome.code);
    // Both sides keep their wounds: after a defeat the position stays, and the monsters have only
    // what was left of them.
    run.own.left = outcome.hpLeft;
    run.monsters.left = outcome.defenderHpLeft;
    if (outcome.isVictory && isLast) {
      finish(player);
    } else if (outcome.isVictory) {
      run.won = won;
      ++run.position;
      run.monsters = monstersIn(stageOf(run));
    }
    // After finish the run is empty and so can't count as lost.
    if (run.isLost()) tellLost(player);
    player.push(Cmd::devil_state, describe(player));
    return code(0);
  }

  static void finish(Player& player) {
    DevilTownState& state = player.of<DevilTownState>();
    player.of<DevilTownHalls>().cleared.insert(state.run.hall);
    // The hall is still needed here, so the run is cleared only afterwards.
    dealCards(state, state.run.hall);
    state.run = {};
    tellCards(player);
  }

  /// The player has enough, or has no HP left.
  Value leave(Player& player, const Value&) {
    DevilTownRun& run = player.of<DevilTownState>().run;
    // The training hall can't be given up, only left after a defeat.
    if (!run.isUnderWay() || (run.hall == kTrainingHall && !run.isLost())) return code(kFailed);
    // Takes the winnings and empties the run in one step, so nothing can be paid twice and
    // describe below finds no run.
    const std::vector<Triple> won = std::exchange(run, {}).won;
    player.grant(won, E_SOURCE::ACK_ELI_DUP);
    player.push(Cmd::devil_state, describe(player));
    return Value::record({{"code", 0}, {"state", 0}, {"awards", listGains(won)}});
  }

  Value sweep(Player& player, const Value& request) {
    const int hall = request["id"].toInt<int>();
    DevilTownState& state = player.of<DevilTownState>();
    // Only halls won to the end can be swept, and each sweep uses a challenge, with no free first
    // time.
    if (!player.of<DevilTownHalls>().cleared.contains(hall) || countLeft(player) <= 0) return code(kFailed);
    const auto& stages = stagesOf(hall);
    // One ticket for each stage: a hall of 5 stages takes 5.
    if (const int result = player.spend({tools(kSweepTicket, std::ssize(stages))})) return code(result);
    ++state.challenges.on(server_.today());
    std::vector<Triple> all;
    Value::List rows;
    for (const std::int64_t stage : stages) {
      // The sum is what is granted; the rows show the same gains stage by stage.
      addTriples(all, DungeonConfig.award(stage));
      rows.push_back(Value::record({{"awards", listGains(DungeonConfig.award(stage))}}));
    }
    player.grant(all, E_SOURCE::ACK_ELI_DUP);
    dealCards(state, hall);
    player.push(Cmd::devil_state, describe(player));
    return Value::record({{"code", 0}, {"sub_awards", rows}, {"awards", listCards(state.cards)}});
  }

  // --- cards ---

  /// They show different things, as far as there are so many.
  static void dealCards(DevilTownState& state, int hall) {
    constexpr std::size_t kPlaces = 4;
    constexpr int kPatience = 50;
    const auto key = static_cast<int>(EliteDupConfig.ex_drop_id(hall));
    // Cards left over from an earlier deal are dropped, turned or not.
    state.cards.clear();
    for (int draws = 0; state.cards.size() < kPlaces; ++draws) {
      const Triple prize = drawDrop(key);
      const bool isNew = std::ranges::find(state.cards, prize, &BonusCard::prize) == state.cards.end();
      // Repeats are refused up to draw number 50, counting from 0, and accepted from then on,
      // which makes the loop end even when there are fewer than four prizes. With a single prize
      // the first draw fits, 50 are refused and three more fill the places, 54 in all.
      if (isNew || draws > kPatience) state.cards.push_back({prize});
    }
  }

  static Value listCards(const std::vector<BonusCard>& cards) {
    Value::List list;
    for (const auto& [prize, place] : cards) {
      list.push_back(
          Value::record({{"type", prize.type}, {"tid", prize.id}, {"num", prize.amount}, {"state", place}}));
    }
    return list;
  }
  static void tellCards(Player& player) {
    player.push(Cmd::devil_cards, Value::record({{"awards", listCards(player.of<DevilTownState>().cards)}}));
  }

  static std::int64_t countTurned(const std::vector<BonusCard>& cards) {
    return std::ranges::count_if(cards, [](const BonusCard& card) { return card.place != 0; });
  }

  /// The one at this place, or for 0 all that are left. What lies there turns out only now.
  Value turnCards(Player& player, const Value& request) {
    constexpr int kPricesOfOne = 74;
    constexpr int kPricesOfAll = 75;
    auto& cards = player.of<DevilTownState>().cards;
    const auto isFree = [&cards](int place) {
      return std::ranges::find(cards, place, &BonusCard::place) == cards.end();
    };
    const int chosen = request["place"].toInt<int>();
    std::vector<int> places;
    // With no cards there are no places, and a number outside 1 to the count of cards matches
    // none; both end in the refusal below.
    for (int place = 1; place <= std::ssize(cards); ++place) {
      if (isFree(place) && (chosen == 0 || chosen == place)) places.push_back(place);
    }
    if (places.empty()) return code(kFailed);
    const auto prices = triplesOf(SystemParamConfig.value(chosen == 0 ? kPricesOfAll : kPricesOfOne));
    // The price rises with the cards already turned: after one, a single card costs the second
    // step. Turning all is one price from its own list, at the same step.
    if (const int result = player.spend({stepOf(prices, countTurned(cards) + 1)})) return code(result);
    std::vector<Triple> won;
    for (const int place : places) {
      // Gathered anew for each place, because the card turned before is no longer left. It can't
      // be empty: every turned card holds one place, so there are as many free places as unturned
      // cards.
      std::vector<BonusCard*> left;
      for (BonusCard& card : cards) {
        if (card.place == 0) left.push_back(&card);
      }
      BonusCard& turned =
          *left[static_cast<std::size_t>(engine::randomSource().whole(0, std::ssize(left) - 1))];
      // Giving the card its place is what turns it and takes it out of later draws.
      turned.place = place;
      won.push_back(turned.prize);
    }
    player.grant(won, E_SOURCE::ACK_ELI_DUP);
    tellCards(player);
    return code(0);
  }
};

const FeatureEntry<DevilTown> devilTownEntry;

}  // namespace
}  // namespace server
