#include <deque>
#include <map>
#include <vector>

#include "config/BallonConfig.h"
#include "config/BallonLeagueRankConfig.h"
#include "config/BallonRankConfig.h"
#include "config/RankConfig.h"
#include "config/ThemeActivityShopConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "rules/Balloons.h"
#include "rules/ThemeTimes.h"
#include "server/Boards.h"
#include "server/Daily.h"
#include "server/Feature.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/RankPay.h"
#include "server/Records.h"
#include "types/AttrType.h"
#include "types/ContentType.h"
#include "types/ThemeType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kPlayers = E_THEME_RANKING::typeOf(E_THEME_RANKING::BUBBLE, E_THEME_RANKING::PERSONAL);
constexpr int kLeagues = E_THEME_RANKING::typeOf(E_THEME_RANKING::BUBBLE, E_THEME_RANKING::LEAGUE);

/// What somebody has blown in a day.
struct Blown {
  std::int64_t score = 0;
  int balloons = 0;
};

struct Gum {
  Balloon balloon;
  Daily<Blown> blown;
};

bool isOpenAt(const GameServer& server, double time) {
  const auto period = themePeriodOf(E_THEME_ACTIVITY::BUBBLE, server.openTime());
  return !period || period->contains(time);
}

/// Neighbours blow theirs while nobody looks.
Blown blownOn(GameServer& server, Player& player, std::int64_t day) {
  if (!server.isNeighbour(player)) return player.of<Gum>().blown.on(day);
  if (!isOpenAt(server, startOf(day))) return {};
  constexpr int kMost = 24;
  const auto balloons = static_cast<int>((player.id * 7 + day * 5) % kMost);
  return {.score = balloons * (90 + player.id % 40), .balloons = balloons};
}

std::vector<Standing> bestOf(GameServer& server, std::int64_t day) {
  std::vector<Standing> standings;
  for (const auto& [account, player] : server.players()) {
    const Blown blown = blownOn(server, *player, day);
    if (blown.score < RankConfig.condition(kPlayers)) continue;
    standings.push_back({.player = player.get(),
                         .score = static_cast<double>(blown.score),
                         .value = blown.balloons,
                         .second = blown.score});
  }
  return standings;
}

std::vector<Standing> bestLeaguesOf(GameServer& server, std::int64_t day) {
  auto standings =
      standingsOfLeagues(server, [&](Player& member) { return blownOn(server, member, day).score; });
  const auto least = static_cast<double>(RankConfig.condition(kLeagues));
  std::erase_if(standings, [least](const Standing& standing) { return standing.score < least; });
  return standings;
}

/// The game of bubble gum: up to half of what a balloon can hold it is safe, from there on it may burst.
class BubbleGum : public Feature {
 public:
  explicit BubbleGum(GameServer& server) : Feature(server) {
    commands<BubbleGum>({{29002, &BubbleGum::sell},
                         {29100, &BubbleGum::blow},
                         {29101, &BubbleGum::award},
                         {29102, &BubbleGum::tell}});
    eachMidnight(server, {this, [this] { payRanks(); }});
  }

 private:
  /// Also the bait for fishing.
  Value sell(Player& player, const Value& request) {
    constexpr std::int64_t kMost = 99;
    const auto* const goods = ThemeActivityShopConfig.find(request["id"].toInt());
    const std::int64_t count = request["num"].toInt();
    if (!goods || count < 1 || count > kMost) return code(kFailed);
    std::vector<Triple> price = goods->price;
    for (Triple& each : price) each.amount *= static_cast<double>(count);
    if (const int result = player.spend(price)) return code(result);
    player.grant({tools(goods->id, count)}, E_SOURCE::SHOP_BUY);
    return code(0);
  }

  /// The first blow takes the gum out of the bag.
  Value blow(Player& player, const Value& request) {
    const auto* const kind = BallonConfig.find(request["tid"].toInt());
    const std::int64_t amount = request["amount"].toInt();
    if (!kind || amount < 1 || amount > kind->single_full) return code(kFailed);
    Balloon& balloon = player.of<Gum>().balloon;
    if (balloon.kind == 0) {
      if (!isOpenAt(server_, server_.now())) return code(kFailed);
      if (const int result = player.spend({tools(kind->tid)})) return code(result);
      balloon = balloon::begin(static_cast<int>(kind->id));
    }
    if (balloon.kind != kind->id || balloon.isOver()) return code(kFailed);
    balloon.fullness += amount;
    --balloon.times;
    balloon.isBlast = bursts(balloon);
    if (balloon.isBlast) write(1, {describe(player), param(E_CONTENT_TYPE::STRING, {kind->name})});
    return Value::record({{"code", 0}, {"ret", balloon.isBlast ? 1 : 0}});
  }

  static bool bursts(const Balloon& balloon) {
    const double half = static_cast<double>(BallonConfig.blast_full(balloon.kind)) / 2;
    const double beyond = (static_cast<double>(balloon.fullness) - half) / half;
    return beyond > 0 && engine::randomSource().real(0, 1) < beyond * beyond;
  }

  Value award(Player& player, const Value&) {
    Gum& gum = player.of<Gum>();
    const Balloon balloon = gum.balloon;
    if (balloon.kind == 0 || (!balloon.isOver() && balloon::stepsOf(balloon) == 0)) return code(kFailed);
    gum.balloon = {};
    const std::int64_t score = balloon::scoreOf(balloon);
    Blown& today = gum.blown.on(server_.today());
    today.score += score;
    ++today.balloons;
    std::vector<Triple> gains = balloon::awardsOf(balloon);
    gains.push_back({E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE, static_cast<double>(score)});
    player.grant(gains, E_SOURCE::ACTIVITY_AWARD);
    const BallonConfigRow& kind = *BallonConfig.find(balloon.kind);
    if (!balloon.isBlast) {
      const auto number = [](std::int64_t value) {
        return param(E_CONTENT_TYPE::STRING_BLUE, {std::to_string(value)});
      };
      write(2, {describe(player), number(balloon.fullness), number(kind.blast_full),
                param(E_CONTENT_TYPE::STRING, {kind.name})});
    }
    return code(0);
  }

  Value tell(Player& player, const Value&) {
    Gum& gum = player.of<Gum>();
    const Blown& today = gum.blown.on(server_.today());
    return Value::record({{"tid", gum.balloon.kind},
                          {"fullness", gum.balloon.fullness},
                          {"times", gum.balloon.times},
                          {"state", gum.balloon.isBlast ? 0 : 1},
                          {"score", player.has(E_ROLE_ATTR_TYPE::OTHER, E_OTHER_ATTR::BALLON_SCORE)},
                          {"rank_score", today.score},
                          {"num", today.balloons},
                          {"log", Value::List(log_.begin(), log_.end())}});
  }

  // --- news ---

  static Value describe(const Player& player) {
    const Value who = player.describe();
    return param(E_CONTENT_TYPE::PLAYER_NAME, {who["id"], who["nick"], who["dh"]});
  }

  /// A sentence of `ActivityLogConfig`, for everybody.
  void write(int sentence, Value::List params) {
    constexpr std::size_t kMost = 20;
    constexpr int kNews = 29003;
    const Value line =
        Value::record({{"id", sentence}, {"time", server_.now()}, {"param", std::move(params)}});
    log_.push_front(line);
    if (log_.size() > kMost) log_.pop_back();
    for (const auto& [account, player] : server_.players()) {
      player->push(kNews, Value::record({{"log", Value::list({line})}}));
    }
  }

  // --- awards of the day before ---

  void payRanks() {
    constexpr const char* kSender = "榴仔";
    const std::int64_t day = server_.today() - 1;
    const auto inOrder = [](std::vector<Standing> standings) {
      std::ranges::stable_sort(standings, std::ranges::greater(), &Standing::score);
      return standings;
    };
    std::int64_t rank = 0;
    const auto leagues = inOrder(bestLeaguesOf(server_, day));
    for (const Standing& standing : leagues) {
      std::vector<Player*> blowers;
      for (const auto& [account, player] : server_.players()) {
        const bool isMember = server_.leagues.nameOf(player->league) == standing.name;
        if (isMember && blownOn(server_, *player, day).score > 0) blowers.push_back(player.get());
      }
      payRank(BallonLeagueRankConfig, ++rank, blowers, kSender, server_.now());
    }
    rank = 0;
    for (const Standing& standing : inOrder(bestOf(server_, day))) {
      payRank(BallonRankConfig, ++rank, {standing.player}, kSender, server_.now());
    }
  }

  std::deque<Value> log_;
};

const FeatureEntry<BubbleGum> featureEntry;
const BoardEntry players(kPlayers, [](GameServer& server) { return bestOf(server, server.today()); });
const BoardEntry leagues(kLeagues, [](GameServer& server) { return bestLeaguesOf(server, server.today()); });

}  // namespace
}  // namespace server
