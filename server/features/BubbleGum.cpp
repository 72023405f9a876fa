/*
 * Runs a game in which a player inflates a balloon blow by blow and cashes it in before or after
 * it bursts. `blow` starts one if he has none, `award` clears it, pays for it and counts it in the
 * result of the day, and `tell` shows both. The boards and the payment of ranks work from the
 * results of the day. At midnight the ranks are paid first, and if the game is closed by then,
 * balloons still in hand are paid out too.
 */
#include <utility>
#include <vector>

#include "config/BallonConfig.h"
#include "config/BallonLeagueRankConfig.h"
#include "config/BallonRankConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "rules/Balloons.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Letters.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/ThemedGame.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/ThemeType.h"
#include "types/Tools.h"

using engine::Value;

KEPT(Balloon, kind, fullness, times, isBlast)

namespace server {
namespace {

struct Gum {
  // Not bound to a day: while the game stays open, a balloon lasts over midnight and counts on the
  // day it is cashed in.
  Balloon balloon;
  Daily<Played> blown;
};
KEPT(Gum, balloon, blown)

constexpr ThemedGame kBubbleGum{
    .activity = E_THEME_ACTIVITY::BUBBLE,
    .ranking = E_THEME_RANKING::BUBBLE,
    .ownOf = [](Player& player, std::int64_t day) { return player.of<Gum>().blown.on(day); },
    .neighboursOf =
        [](std::int64_t id, std::int64_t day) {
          constexpr int kMost = 24;
          // Reckoned from id and day alone, so each reading gives the same result. Id 3 on day 10
          // has (21 + 50) % 24 = 23 balloons and 23 * 93 = 2139 points.
          const auto balloons = static_cast<int>((id * 7 + day * 5) % kMost);
          return Played{.score = balloons * (90 + id % 40), .rounds = balloons};
        },
};

/// The game of bubble gum: up to half of what a balloon can hold it is safe, from there on it may burst.
class BubbleGum : public Feature {
 public:
  explicit BubbleGum(GameServer& server) : Feature(server), news_(server, kBubbleGum) {
    commands<BubbleGum>({{Cmd::balloon_blow, &BubbleGum::blow},
                         {Cmd::balloon_award, &BubbleGum::award},
                         {Cmd::balloon, &BubbleGum::tell}});
    const auto beginDay = [this] {
      kBubbleGum.payRanks(server_, BallonRankConfig, BallonLeagueRankConfig, "榴仔");
      if (!kBubbleGum.isOpenAt(server_, server_.now())) sendUnfinished();
    };
    eachMidnight(server, {this, beginDay});
  }

 private:
  /// The game closes, and nobody can blow on: each balloon brings what it has reached.
  void sendUnfinished() {
    for (const auto& [account, player] : server_.players()) {
      // Emptied as it is read, so that no balloon is paid twice. The points are granted directly,
      // the awards go by letter, and nothing is added to the day's result.
      const Balloon balloon = std::exchange(player->of<Gum>().balloon, {});
      if (balloon.kind == 0) continue;
      player->grant({pointsOf(balloon)});
      sendLeft(*player, "吹泡泡", balloon::awardsOf(balloon), server_.now());
    }
  }

  /// The first blow takes the gum out of the bag.
  Value blow(Player& player, const Value& request) {
    const auto* const kind = BallonConfig.find(request["tid"].toInt());
    const std::int64_t amount = request["amount"].toInt();
    // The request names a row of the table; the gum that it costs is the row's `tid`. One blow
    // adds from 1 up to `single_full`.
    if (!kind || amount < 1 || amount > kind->single_full) return code(kFailed);
    Balloon& balloon = player.of<Gum>().balloon;
    if (!BallonConfig.find(balloon.kind)) {  // there is none, or its kind has left the table
      // Asked only for a new balloon; one that was begun can be blown on until midnight clears it.
      if (!kBubbleGum.isOpenAt(server_, server_.now())) return code(kFailed);
      // A result other than zero is an error, and the balloon is still untouched.
      if (const int result = player.spend({tools(kind->tid)})) return code(result);
      balloon = balloon::begin(static_cast<int>(kind->id));
    }
    // A balloon in hand takes its own kind only, and one that is over has to be cashed in first.
    if (balloon.kind != kind->id || balloon.isOver()) return code(kFailed);
    // Comes before `bursts`, which judges the new fullness.
    balloon.fullness += amount;
    --balloon.times;
    balloon.isBlast = bursts(balloon);
    if (balloon.isBlast) news_.write(1, player, {param(E_CONTENT_TYPE::STRING, {kind->name})});
    return Value::record({{"code", 0}, {"ret", balloon.isBlast ? 1 : 0}});
  }

  static bool bursts(const Balloon& balloon) {
    // The chance is the square of how far the second half is filled. With 100 as the limit, 75
    // gives 0.5 and a chance of 0.25, and 100 gives 1. Each blow beyond half rolls again.
    const double half = static_cast<double>(BallonConfig.blast_full(balloon.kind)) / 2;
    const double beyond = (static_cast<double>(balloon.fullness) - half) / half;
    // The sign is checked because a square hides it: a fullness of 10 out of 100 gives -0.8, whose
    // square would be a chance of 0.64.
    return beyond > 0 && engine::randomSource().real(0, 1) < beyond * beyond;
  }

  static Triple pointsOf(const Balloon& balloon) {
    return {E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE,
            static_cast<double>(balloon::scoreOf(balloon))};
  }

  Value award(Player& player, const Value&) {
    Gum& gum = player.of<Gum>();
    // A copy, since the slot is cleared below and the figures are still needed for points, awards
    // and news.
    const Balloon balloon = gum.balloon;
    // A balloon that can still be blown must have reached a step first; one that is over is taken
    // as it is.
    if (balloon.kind == 0 || (!balloon.isOver() && balloon::stepsOf(balloon) == 0)) return code(kFailed);
    gum.balloon = {};
    Played& today = gum.blown.on(server_.today());
    today.score += balloon::scoreOf(balloon);
    ++today.rounds;
    std::vector<Triple> gains = balloon::awardsOf(balloon);
    gains.push_back(pointsOf(balloon));
    player.grant(gains, E_SOURCE::ACTIVITY_AWARD);
    // A burst was already told in `blow`.
    if (!balloon.isBlast) {
      const auto number = [](std::int64_t value) {
        return param(E_CONTENT_TYPE::STRING_BLUE, {std::to_string(value)});
      };
      news_.write(2, player,
                  {number(balloon.fullness), number(BallonConfig.blast_full(balloon.kind)),
                   param(E_CONTENT_TYPE::STRING, {BallonConfig.name(balloon.kind)})});
    }
    return code(0);
  }

  Value tell(Player& player, const Value&) {
    Gum& gum = player.of<Gum>();
    const Played& today = gum.blown.on(server_.today());
    // `state` is 1 for a whole balloon and also when there is none, in which case `tid` is 0.
    // `score` is what he holds in all, `rank_score` what he made today.
    return Value::record({{"tid", gum.balloon.kind},
                          {"fullness", gum.balloon.fullness},
                          {"times", gum.balloon.times},
                          {"state", gum.balloon.isBlast ? 0 : 1},
                          {"score", player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE)},
                          {"rank_score", today.score},
                          {"num", today.rounds},
                          {"log", news_.list()}});
  }

  GameNews news_;
};

const FeatureEntry<BubbleGum> bubbleGumEntry;
// These two hand over a whole list instead of a measure for each player. The day is asked for at
// each reading, not when the entry is built.
const BoardEntry bubbleGumPlayersEntry(kBubbleGum.boardOf(E_THEME_RANKING::PERSONAL), [](GameServer& server) {
  return kBubbleGum.bestOf(server, server.today());
});
const BoardEntry bubbleGumLeaguesEntry(kBubbleGum.boardOf(E_THEME_RANKING::LEAGUE), [](GameServer& server) {
  return kBubbleGum.bestLeaguesOf(server, server.today());
});

}  // namespace
}  // namespace server
