/*
 * Runs a fishing game in which a player casts, pulls and then collects. The round lives in his Rod
 * from cast to award: a bait other than 0 marks it as begun, and a new cast is refused until award
 * has cleared it. The rules for hooking, pulling and scoring are called from the fishing
 * namespace, while this code takes the bait, grants the gains, counts the day's catches and writes
 * the news. Rankings are paid at midnight, and two boards show the best players and leagues of
 * today.
 */
#include "rules/Fishing.h"

#include <array>
#include <string>
#include <vector>

#include "config/FishBaitConfig.h"
#include "config/FishLeagueRankConfig.h"
#include "config/FishRankConfig.h"
#include "config/FishingAwardConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Chance.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/ThemedGame.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/Tools.h"

using engine::Value;

KEPT(FishingRound, bait, fish, times, score, isBroken)

namespace server {
namespace {

struct Rod {
  FishingRound round;
  Daily<Played> caught;
};
KEPT(Rod, round, caught)

constexpr ThemedGame kFishing{
    .activity = E_THEME_ACTIVITY::FISHING,
    .ranking = E_THEME_RANKING::FISHING,
    .ownOf = [](Player& player, std::int64_t day) { return player.of<Rod>().caught.on(day); },
    .neighboursOf =
        [](std::int64_t id, std::int64_t day) {
          // Made from id and day alone, so asking again on the same day gives the same result. Id
          // 100 on day 10 gives 530 % 16 = 2 catches at 160 + 10 each, a score of 340.
          constexpr int kMost = 16;
          const auto catches = static_cast<int>((id * 5 + day * 3) % kMost);
          return Played{.score = catches * (160 + id % 90), .rounds = catches};
        },
};

/// The fishing game: what bites depends on the bait, and whether anything does on the cast.
class Fishing : public Feature {
 public:
  explicit Fishing(GameServer& server) : Feature(server), news_(server, kFishing) {
    commands<Fishing>({{Cmd::fishing_cast, &Fishing::cast},
                       {Cmd::fishing_pull, &Fishing::pull},
                       {Cmd::fishing_award, &Fishing::award},
                       {Cmd::fishing, &Fishing::tell}});
    const auto payRanks = [this] {
      kFishing.payRanks(server_, FishRankConfig, FishLeagueRankConfig, "渔翁");
    };
    eachMidnight(server, {this, payRanks});
  }

 private:
  Value cast(Player& player, const Value& request) {
    const auto* const bait = FishBaitConfig.find(request["bait"].toInt());
    const std::int64_t score = request["score"].toInt();
    FishingRound& round = player.of<Rod>().round;
    // The score comes from the client and drives the odds in bites, so it must lie within the
    // range before anything else uses it.
    if (!bait || score < fishing::kWorst || score > fishing::kBest) return code(kFailed);
    if (round.bait != 0 || !kFishing.isOpenAt(server_, server_.now())) return code(kFailed);
    // The last step that can refuse. The round is written only after the bait has been paid for.
    if (const int result = player.spend({tools(bait->item_id)})) return code(result);
    round = {.bait = static_cast<int>(bait->id), .score = score};
    // Without a bite `fish` stays 0, which the answer passes on; award must still be called to
    // free the rod.
    if (bites(score)) fishing::hook(round, chooseFish(*bait));
    return Value::record({{"code", 0}, {"ret", round.fish}});
  }

  /// Always after a perfect cast, and after the worst one in seven of ten times.
  static bool bites(std::int64_t score) {
    // The chance is (kBest + score) / (2 * kBest), so a score of half kBest would bite in 75 of
    // 100 casts.
    return engine::randomSource().real(0, 2 * fishing::kBest) < static_cast<double>(fishing::kBest + score);
  }
  static int chooseFish(const FishBaitConfigRow& bait) {
    return static_cast<int>(drawFrom(bait.fish, &Pair::second).first);
  }

  // Needs a hooked fish, pulls left and an unbroken line. The opening hours aren't checked here or
  // in award, so a round begun in time can be finished later.
  Value pull(Player& player, const Value& request) {
    FishingRound& round = player.of<Rod>().round;
    const auto strength = request["value"].toInt<int>(-1);
    if (request["bait"] != round.bait || round.times <= 0 || round.isBroken || strength < 0) {
      return code(kFailed);
    }
    fishing::pull(round, strength);
    return Value::record({{"code", 0}, {"ret", round.isBroken ? 1 : 0}});
  }

  Value award(Player& player, const Value&) {
    Rod& rod = player.of<Rod>();
    // Empties the rod before anything is paid, so a second request finds bait 0 and fails. The
    // copy serves for the rest.
    const FishingRound round = std::exchange(rod.round, {});
    if (round.bait == 0) return code(kFailed);
    // Nothing had bitten: the round ends well, but without gains or news.
    if (round.fish == 0) return code(0);
    const std::int64_t score = fishing::scoreOf(round);
    // The catch counts for the day on which it is collected, not that of the cast.
    Played& today = rod.caught.on(server_.today());
    today.score += score;
    // A lost fish adds whatever scoreOf gives it, but not to the number of catches.
    if (!round.isLost()) ++today.rounds;
    std::vector<Triple> gains = fishing::awardsOf(round);
    gains.push_back({E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::FISHING_SCORE, static_cast<double>(score)});
    player.grant(gains, E_SOURCE::FISH_PACKAGE);
    write(player, round);
    return code(0);
  }

  Value tell(Player& player, const Value&) {
    // Only an empty list is filled, so the made-up news appears before real news and not among it.
    if (news_.isEmpty() && kFishing.isOpenAt(server_, server_.now())) letNeighboursFish();
    const FishingRound& round = player.of<Rod>().round;
    const Played& today = player.of<Rod>().caught.on(server_.today());
    return Value::record({{"bid", round.bait},
                          {"cur_score", round.score},
                          {"times", round.times},
                          {"state", round.isBroken ? 0 : 1},
                          {"score", player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::FISHING_SCORE)},
                          {"num", today.rounds},
                          {"log", news_.list()}});
  }

  // --- news ---

  void write(const Player& player, const FishingRound& round) {
    constexpr int kFish = 3;
    constexpr int kFind = 4;
    constexpr int kLost = 5;
    const std::int64_t weight = fishing::weightOf(round);
    const Value name = param(E_CONTENT_TYPE::STRING, {FishingAwardConfig.name(round.fish)});
    const auto number = [](std::int64_t value) {
      return param(E_CONTENT_TYPE::STRING_BLUE, {std::to_string(value)});
    };
    if (round.isLost()) return news_.write(kLost, player, {name});
    // The order of the parameters differs by kind: a fish puts its weight before the name, a find
    // puts the name first. The two must not be merged.
    if (weight > 0) return news_.write(kFish, player, {number(weight), name, number(round.score)});
    news_.write(kFind, player, {name, number(weight), number(round.score)});
  }

  /// So that whoever comes first isn't alone at the water.
  void letNeighboursFish() {
    constexpr int kAnglers = 4;
    int anglers = 0;
    for (const auto& [account, player] : server_.players()) {
      if (!server_.isNeighbour(*player)) continue;
      if (++anglers > kAnglers) return;
      // A round outside any Rod: it costs no bait, grants nothing and leaves only a line in the
      // news. Bait 1 must stay in FishBaitConfig, as its row is used directly.
      FishingRound round{.bait = 1, .score = engine::randomSource().whole(fishing::kWorst, fishing::kBest)};
      fishing::hook(round, chooseFish(*FishBaitConfig.find(round.bait)));
      // Ends only because fishing::pull brings `times` down to 0.
      while (round.times > 0) {
        fishing::pull(round, static_cast<int>(engine::randomSource().whole(fishing::kWorst, fishing::kBest)));
      }
      write(*player, round);
    }
  }

  GameNews news_;
};

const FeatureEntry<Fishing> fishingEntry;
// Worked out for the current day whenever the board is asked for.
const BoardEntry fishingPlayersEntry(kFishing.boardOf(E_THEME_RANKING::PERSONAL), [](GameServer& server) {
  return kFishing.bestOf(server, server.today());
});
const BoardEntry fishingLeaguesEntry(kFishing.boardOf(E_THEME_RANKING::LEAGUE), [](GameServer& server) {
  return kFishing.bestLeaguesOf(server, server.today());
});

}  // namespace
}  // namespace server
