#include <algorithm>
#include <utility>
#include <vector>

#include "config/QuestionsConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "lib/protocol/Commands.h"
#include "server/Battles.h"
#include "server/Chance.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/Rows.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/DeployType.h"
#include "types/SlgType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

/// What a player looks for with a map.
struct Hunt {
  int pos = 0;  // 0 while he is on none
  int type = 0;
  int hints = 0;
};
KEPT(Hunt, pos, type, hints)

/// What he has dug up, until he has dealt with it.
struct TreasureFind {
  int event = 0;    // a row of `TreasureMapEventConfig`; 0 for nothing
  int subject = 0;  // a question, or the stage of a guardian
};
KEPT(TreasureFind, event, subject)

/// What waits for him beside the map, until he takes it.
struct Box {
  std::vector<Triple> awards;
};
KEPT(Box, awards)

/// Boxes that he has opened on the map.
struct OpenedBoxes {
  Daily<int> today;
};
KEPT(OpenedBoxes, today)

/// The treasures of the world map: a box for everybody each day, and what maps lead to.
class Treasures : public Feature {
 public:
  explicit Treasures(GameServer& server) : Feature(server) {
    commands<Treasures>({
        {Cmd::world_box, &Treasures::tellBox},
        {Cmd::take_world_box, &Treasures::takeBox},
        {Cmd::treasure_hunt, &Treasures::hunt},
        {Cmd::treasure_find, &Treasures::answerFind},
        {Cmd::open_map_box, &Treasures::openBox},
    });
    eachMidnight(server, {this, [this] {
                            for (const auto& [account, player] : server_.players()) leaveBox(*player);
                          }});
  }

  void begin(Player& player) override { leaveBox(player); }

 private:
  // --- the daily box ---

  static void leaveBox(Player& player) {
    constexpr int kDrop = 501;
    player.of<Box>().awards = {drawDrop(kDrop)};
    player.push(Cmd::new_world_box, Value::record({}));
  }

  Value tellBox(Player& player, const Value&) {
    return Value::record({{"awards", listGains(player.of<Box>().awards)}});
  }

  Value takeBox(Player& player, const Value& request) {
    const std::vector<Triple> awards = std::exchange(player.of<Box>().awards, {});
    if (awards.empty()) return code(kFailed);
    player.grant(awards, E_SOURCE::SLG_TREASURE_BOX);
    player.push(Cmd::world_box, tellBox(player, request));
    return code(0);
  }

  // --- hunts ---

  /// State 1 lets his client ask what he has found.
  static Value describe(Player& player) {
    const Hunt& hunt = player.of<Hunt>();
    return Value::record({{"code", 0},
                          {"type", hunt.type},
                          {"pos", hunt.pos},
                          {"tips_times", hunt.hints},
                          {"state", player.of<TreasureFind>().event != 0 ? 1 : 0}});
  }

  Value hunt(Player& player, const Value& request) {
    Hunt& hunt = player.of<Hunt>();
    const bool isOnHunt = hunt.pos != 0;
    switch (request["op"].toInt()) {
      case E_TREASURE_OPT::QUERY:
        return describe(player);
      case E_TREASURE_OPT::HINT:
        if (!isOnHunt || hunt.hints >= SystemParamConfig.value(180).toInt()) return code(kFailed);
        ++hunt.hints;
        return describe(player);
      case E_TREASURE_OPT::DIG:
        if (!isOnHunt) return code(kFailed);
        dig(player, std::exchange(hunt, {}));
        return describe(player);
      case E_TREASURE_OPT::GIVE_UP:
        if (player.of<TreasureFind>().event != 0) {
          settle(player);
          player.push(Cmd::treasure_find, describe(TreasureFind()));
        } else {
          hunt = {};
        }
        return describe(player);
      case E_TREASURE_OPT::LOW_MAP:
        return setOut(player, TREASURE_MAP_ITEM_TYPE::LOW, TREASURE_MAP_ITEM.back());
      case E_TREASURE_OPT::HIGH_MAP:
        return setOut(player, TREASURE_MAP_ITEM_TYPE::HIGH, TREASURE_MAP_ITEM.front());
      default:
        return code(kFailed);
    }
  }

  /// It lies somewhere in the area where he lives.
  Value setOut(Player& player, int type, int map) {
    Hunt& hunt = player.of<Hunt>();
    const int pos = server_.world.ground.findFreeIn(areaOf(player));
    if (hunt.pos != 0 || pos == 0) return code(kFailed);
    if (const int missing = player.spend({tools(map)})) return code(missing);
    hunt = {.pos = pos, .type = type};
    return describe(player);
  }

  int areaOf(Player& player) const {
    return std::max(1, calcGridAreaIdByKey(server_.world.castles.posOf(player)));
  }

  /// Most digs bring something at once. Others let monsters run off with it, or boxes fly about, and some ask
  /// for an answer.
  void dig(Player& player, const Hunt& hunt) {
    using namespace TREASURE_EVENT_TYPE;
    constexpr std::pair<int, int> kChances[] = {{GAIN_AWARD, 40}, {CHOICE_QUES2, 15}, {CHOICE_QUES3, 10},
                                                {KILL_MON, 15},   {STEAL_MON, 10},    {DROP_BOX, 10}};
    const int kind = drawFrom(kChances, &std::pair<int, int>::second).first;
    turnUp(player, hunt.type * 100 + kind, hunt.pos);
  }

  void turnUp(Player& player, int event, int pos) {
    using namespace TREASURE_EVENT_TYPE;
    const auto& row = rowOf(TreasureMapEventConfig, event);
    int subject = 0;
    std::vector<Triple> awards;
    if (row.type == GAIN_AWARD) {
      awards = drawAll(row.good_outcome);
      player.grant(awards, E_SOURCE::SLG_MAP_TREASURE);
    } else if (row.type == STEAL_MON || row.type == DROP_BOX) {
      subject = scatter(player, row.params, pos);
    } else {
      subject = row.type == KILL_MON ? suitCastle(player, row.params)
                                     : static_cast<int>(row.params[static_cast<std::size_t>(
                                           engine::randomSource().whole(0, std::ssize(row.params) - 1))]);
      player.of<TreasureFind>() = {event, subject};
    }
    tell(player, event, subject, awards);
  }

  static std::vector<Triple> drawAll(const std::vector<std::int64_t>& keys) {
    std::vector<Triple> awards;
    for (const std::int64_t key : keys) awards.push_back(drawDrop(static_cast<int>(key)));
    return awards;
  }

  static void tell(Player& player, int event, int subject, const std::vector<Triple>& awards) {
    constexpr int kHasDug = 4;
    player.push(
        Cmd::treasure_find,
        Value::record(
            {{"op", kHasDug}, {"event_id", event}, {"question_id", subject}, {"awards", listGains(awards)}}));
  }

  /// One of those in a row that leads from the weakest to the strongest.
  static int suitCastle(Player& player, const std::vector<std::int64_t>& all) {
    if (all.empty()) return 0;
    const auto level =
        static_cast<std::size_t>(std::max(1, buildingLevelOf(player, E_BUILDING_TYPE::DONGFU)));
    return static_cast<int>(all[std::min(level, all.size()) - 1]);
  }

  /// Lets monsters or boxes that suit his castle appear around the tile that he has dug. Answers which.
  int scatter(Player& player, const std::vector<std::int64_t>& monsters, int around) {
    constexpr int kCount = 10;
    constexpr int kDistance = 5;
    constexpr double kStay = 2 * 3600;
    const int monster = suitCastle(player, monsters);
    if (monster == 0) return 0;
    Ground& ground = server_.world.ground;
    const double end = server_.now() + kStay;
    for (int i = 0; i < kCount; ++i) {
      const int pos = ground.findFree(convertKeyToGrid(around), kDistance);
      if (pos == 0) continue;
      ground.place(pos, Monster{.npc = monster, .end = end});
    }
    return monster;
  }

  // --- what waits for an answer ---

  static Value describe(const TreasureFind& find, const std::vector<Triple>& awards = {}) {
    return Value::record({{"code", 0},
                          {"op", 0},
                          {"event_id", find.event},
                          {"question_id", find.subject},
                          {"awards", listGains(awards)}});
  }
  /// It is over, and the next hunt may begin.
  static void settle(Player& player) {
    player.of<TreasureFind>() = {};
    player.push(Cmd::treasure_hunt, describe(player));
  }

  /// 0 only asks what it is.
  Value answerFind(Player& player, const Value& request) {
    TreasureFind& find = player.of<TreasureFind>();
    const int choice = request["choice"].toInt<int>();
    if (choice == 0) return describe(find);
    const auto* row = TreasureMapEventConfig.find(find.event);
    if (!row) return describe(find);  // it has been dealt with already
    return row->type == TREASURE_EVENT_TYPE::KILL_MON ? meetGuardian(player, *row, choice)
                                                      : answerQuestion(player, *row, choice);
  }

  static Value answerQuestion(Player& player, const TreasureMapEventConfigRow& row, int choice) {
    const bool isRight = QuestionsConfig.corret(player.of<TreasureFind>().subject) == choice;
    const std::vector<Triple> awards = drawAll(isRight ? row.good_outcome : row.bad_outcome);
    player.grant(awards, E_SOURCE::INTERACTION_EVENT);
    settle(player);
    return describe(TreasureFind(), awards);
  }

  /// He stays until he is beaten or paid.
  Value meetGuardian(Player& player, const TreasureMapEventConfigRow& row, int choice) {
    enum Way { Fight = 1, Pay = 2 };
    TreasureFind& find = player.of<TreasureFind>();
    const std::vector<Triple> awards = drawAll(row.good_outcome);
    if (choice == Fight) {
      const auto outcome =
          server_.battles.start(player, {.challenger = lineupOf(player, E_DEPLOY_TYPE::SLG_TREASURE),
                                         .defender = monstersOf(find.subject),
                                         .scene = find.subject,
                                         .award = awards});
      if (outcome.code != 0) return code(outcome.code);
      if (outcome.isVictory) settle(player);
      return describe(find);
    }
    if (choice != Pay) return code(kFailed);
    if (const int missing = player.spend(triplesOf(SystemParamConfig.value(176)))) return code(missing);
    player.grant(awards, E_SOURCE::SLG_MAP_TREASURE);
    settle(player);
    return describe(find, awards);
  }

  // --- boxes on the map ---

  /// Without a tile it only tells how many he has opened today.
  Value openBox(Player& player, const Value& request) {
    int& opened = player.of<OpenedBoxes>().today.on(server_.today());
    if (const int pos = request["pos"].toInt<int>()) {
      const Monster* box = server_.world.ground.findMonster(pos);
      const auto* row = box ? WorldMonsterConfig.find(box->npc) : nullptr;
      if (!row || row->type != SLG_MON_TYPE::TreasureBox) return code(kNobody);
      if (opened >= SystemParamConfig.value(183).toInt()) {
        const auto price = triplesOf(SystemParamConfig.value(184));
        if (const int missing = player.spend(price)) return code(missing);
      }
      ++opened;
      server_.world.ground.removeMonster(pos, true);
      player.grant(row->drop_award, E_SOURCE::SLG_MAP_TREASURE_BOX);
    }
    return Value::record({{"code", 0}, {"used_num", opened}});
  }
};

const FeatureEntry<Treasures> treasuresEntry;

}  // namespace
}  // namespace server
