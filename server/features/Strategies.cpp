/*
 * Answers a request for winning strategies in a stage by staging fights and keeping those that are
 * won. Lineups of other players are set against the stage's monsters, each growing in power until
 * it wins or its tries run out. The results are kept by stage in StrategyBook and served again
 * until their battles can't be found any more.
 */
#include <map>

#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Feature.h"
#include "server/Player.h"

using engine::Value;

namespace server {
namespace {

struct StrategyBook {
  std::map<int, Value::List> known;  // by stage
};
KEPT(StrategyBook, known)

/// How others have won in a stage, for players who study it first.
class Strategies : public Feature {
 public:
  explicit Strategies(GameServer& server) : Feature(server) {
    commands<Strategies>({{Cmd::strategies, &Strategies::list}});
  }

 private:
  /// The battles stay the same as long as they can be looked at.
  Value list(Player&, const Value& request) {
    const int stage = request["id"].toInt<int>();
    Value::List& known = server_.of<StrategyBook>().known[stage];
    // The first battle stands for the whole list, as they were computed together. A stage that
    // nobody won keeps an empty list, so the next request tries again.
    const bool isKept =
        !known.empty() && !server_.battles.find(known.front()["battle_id"].toInt()).isNothing();
    if (!isKept) known = collect(stage);
    return Value::record({{"battle", known}});
  }

  Value::List collect(int stage) {
    constexpr std::size_t kPlayers = 6;
    constexpr int kTries = 5;
    Value::List found;
    const Lineup monsters = monstersOf(stage);
    const std::size_t count = server_.neighbours.size();
    if (monsters.fighters.empty()) return found;
    for (std::size_t i = 0; i < std::min(kPlayers, count); ++i) {
      Lineup lineup = lineupOf(*server_.neighbours[(static_cast<std::size_t>(stage) + i * 5) % count]);
      // Against monsters of 1000 the second player starts at 1040, and the step in the loop makes
      // that 1170 for his first try and 1316 for the next.
      lineup.power = monsters.power * static_cast<std::int64_t>(100 + 4 * i) / 100;
      for (int n = 0; n < kTries; ++n) {
        lineup.power += lineup.power / 8;  // he has come again, stronger
        const Value& report =
            server_.battles.compute({.challenger = lineup, .defender = monsters, .scene = stage});
        if (report["result"] != 1) continue;
        found.push_back(describe(lineup, report));
        break;
      }
    }
    return found;
  }

  static Value describe(const Lineup& lineup, const Value& report) {
    Value::List queue;
    const std::size_t count = lineup.fighters.size();
    for (std::size_t round = 0; round < report["round_info"].size(); ++round) {
      // Fighters take turns by round and move on to their next skill once all have acted: with
      // three fighters, round 7 belongs to fighter 1 and his skill 2, or skill 0 if he has just
      // two.
      const Lineup::Fighter& fighter = lineup.fighters[round % count];
      const int skill = fighter.skills[round / count % fighter.skills.size()];
      queue.push_back(Value::record({{"at_id", fighter.companion}, {"skill_id", skill}}));
    }
    return Value::record({{"name", lineup.name},
                          {"dh", lineup.rank},
                          {"force", lineup.power},
                          {"queue", queue},
                          {"battle_id", report["id"]}});
  }
};

const FeatureEntry<Strategies> strategiesEntry;

}  // namespace
}  // namespace server
