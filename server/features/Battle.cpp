#include <algorithm>
#include <set>

#include "config/BaseAttendantConfig.h"
#include "config/DungeonConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Companions.h"
#include "server/Feature.h"
#include "server/Lineups.h"
#include "server/Player.h"
#include "server/fight/Fight.h"
#include "types/AttrType.h"
#include "types/BattleType.h"

using engine::Value;

namespace server {
namespace {

// What players have said about a battle, in turn; the numbers in brackets are emojis.
constexpr const char* kComments[] = {
    "前排围观[001]",           "这一下看着都疼",       "法宝留到最后再放，别急", "带三个同族的，信我",
    "茶都凉了，还没打完[005]", "对面先手比我高，难怪", "睡着了还怎么打啊[010]",  "手心全是汗，过了！",
    "有没有人管管那只狐狸",    "加速三倍，一气呵成",
};

constexpr int kFirstStage = 1;

/// Fights of stories, whose award comes once.
struct TaleFights {
  std::set<int> won;
};
KEPT(TaleFights, won)

/// Battles that are no feature's own: stories, tests, and those of others to look at.
class Battle : public Feature {
 public:
  explicit Battle(GameServer& server) : Feature(server) {
    commands<Battle>({
        {Cmd::after_battle, &Battle::tellNews},
        {Cmd::review_battle, &Battle::review},
        {Cmd::test_battle, &Battle::test},
        {Cmd::leave_battle, &Battle::leave},
        {Cmd::story_battle, &Battle::startStory},
        {Cmd::battle_comments, &Battle::listComments},
        {Cmd::battle_comment, &Battle::tellComment},
    });
  }

  void enter(Player& player) override { server_.battles.leave(player); }

 private:
  static Value reply(const Value& report) {
    return Value::record({{"code", 0}, {"battle", Value::list({report})}});
  }

  Value review(Player&, const Value& request) {
    const Value report = server_.battles.find(request["id"].toInt());
    return report.isNothing() ? code(kFailed) : reply(report);
  }

  /// What was kept from the player while he watched: nothing so far.
  Value tellNews(Player&, const Value&) { return Value::Record(); }

  Value leave(Player& player, const Value&) {
    server_.battles.leave(player);
    return code(0);
  }

  /// The fight is named by its stage, and the tale goes on as if it were won. Who has no lineup yet fights
  /// with whom he has. It brings him something once.
  Value startStory(Player& player, const Value& request) {
    const int stage = request["id"].toInt<int>();
    const Lineup monsters = monstersOf(stage);
    if (monsters.fighters.empty()) return code(kFailed);
    Lineup own = lineupOf(player);
    if (own.fighters.empty()) {
      StoredLineup lineup;
      for (const AttendantData* companion : strongestCompanions(player, 1)) {
        lineup.companions.push_back(companion->tid);
      }
      own = lineupOf(player, lineup);
    }
    own.power = std::max(own.power, 3 * monsters.power);
    std::set<int>& fought = player.of<TaleFights>().won;
    // Stages of dungeons have awards as well, which aren't given here.
    const bool isNew = DungeonConfig.type(stage) == BatDungeonType::DFT && !fought.contains(stage);
    const auto outcome =
        server_.battles.start(player, {.challenger = own,
                                       .defender = monsters,
                                       .scene = stage,
                                       .award = isNew ? DungeonConfig.award(stage) : std::vector<Triple>(),
                                       .source = E_SOURCE::ACK_DUP});
    if (outcome.isVictory) fought.insert(stage);
    return code(outcome.code);
  }

  /// Lets these companions fight each other; without any it gives a sample.
  Value test(Player& player, const Value& request) {
    Lineup own = lineupOf(player);
    Lineup other = own;
    own.fighters = companionsOf(request["own"], own.power);
    other.fighters = companionsOf(request["enemy"], own.power);
    const bool hasBoth = !own.fighters.empty() && !other.fighters.empty();
    return reply(hasBoth ? fight(own, other, 1) : findSample(lineupOf(player)));
  }

  /// For whoever works on the client: the player just wins against somebody like him. Who has no companions
  /// yet borrows some.
  Value findSample(Lineup own) const {
    constexpr std::size_t kTries = 5000;
    if (own.fighters.empty()) own = lineupOf(*server_.neighbours.front());
    Value report;
    for (std::size_t i = 0; i < kTries && !showsEverything(report); ++i) {
      Lineup other = lineupOf(*server_.neighbours[i % server_.neighbours.size()]);
      other.power = own.power;
      report = fight(own, other, i);
    }
    report.set("scene_id", kFirstStage);  // of which players have something to say
    return report;
  }

  static std::vector<Lineup::Fighter> companionsOf(const Value& ids, std::int64_t power) {
    std::vector<Lineup::Fighter> fighters;
    for (const Value& id : ids.items()) {
      const int companion = id.toInt<int>();
      if (BaseAttendantConfig.find(companion)) fighters.push_back(companionOf(companion, power));
    }
    return fighters;
  }

  /// Attacks of every kind on both sides, and a close end.
  static bool showsEverything(const Value& report) {
    std::set<std::string> seen;
    const Value::List& rounds = report["round_info"].items();
    for (const Value& round : rounds) {
      for (const Value& attack : round["dam_settle"].items()) {
        const std::string side = attack["attend_part"].print();
        for (const char* list : {"multi_skill", "double_dam", "lead_ack", "talisman_settle"}) {
          if (attack[list].size() > 0) seen.insert(side + list);
        }
      }
    }
    return seen.size() == 8 && report["result"] == 1 &&
           rounds.back()["a_hp"].toInt() < report["a_bat_info"]["max_hp"].toInt() / 2;
  }

  Value listComments(Player&, const Value&) {
    Value::List ids;
    for (std::size_t i = 0; i < std::size(kComments); ++i) ids.push_back(Value::record({{"id", i + 1}}));
    return Value::record({{"content", ids}});
  }

  Value tellComment(Player&, const Value& request) {
    const auto id = request["id"].toInt<std::size_t>();
    if (id < 1 || id > std::size(kComments)) return Value::record({{"content", Value::List()}});
    const Player& author = *server_.neighbours[id % server_.neighbours.size()];
    Value comment = author.describe();
    comment.set("id", id);
    comment.set("content", kComments[id - 1]);
    return Value::record({{"content", Value::list({comment})}});
  }
};

const FeatureEntry<Battle> battleEntry;

}  // namespace
}  // namespace server
