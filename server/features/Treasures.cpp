#include <algorithm>
#include <utility>
#include <vector>

#include "config/SystemParamConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldMonsterConfig.h"
#include "server/Chance.h"
#include "server/Daily.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/HomeCity.h"
#include "server/Midnight.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/World.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kNewBox = 31130;
constexpr int kBox = 31131;
constexpr int kHunt = 31160;
constexpr int kFind = 31161;

/// What a player looks for with a map.
struct Hunt {
  int pos = 0;  // 0 while he is on none
  int type = 0;
  int hints = 0;
};

/// What waits for him beside the map, until he takes it.
struct Box {
  std::vector<Triple> awards;
};

/// Boxes that he has opened on the map.
struct OpenedBoxes {
  Daily<int> today;
};

/// The treasures of the world map: a box for everybody each day, and what maps lead to.
class Treasures : public Feature {
 public:
  explicit Treasures(GameServer& server) : Feature(server) {
    commands<Treasures>({
        {kBox, &Treasures::tellBox},
        {31132, &Treasures::takeBox},
        {kHunt, &Treasures::hunt},
        {kFind, &Treasures::tellFind},
        {31162, &Treasures::openBox},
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
    player.push(kNewBox, Value::record({}));
  }

  Value tellBox(Player& player, const Value&) {
    return Value::record({{"awards", listGains(player.of<Box>().awards)}});
  }

  Value takeBox(Player& player, const Value& request) {
    const std::vector<Triple> awards = std::exchange(player.of<Box>().awards, {});
    if (awards.empty()) return code(kFailed);
    player.grant(awards);
    player.push(kBox, tellBox(player, request));
    return code(0);
  }

  // --- hunts ---

  static Value describe(const Hunt& hunt) {
    return Value::record(
        {{"code", 0}, {"type", hunt.type}, {"pos", hunt.pos}, {"tips_times", hunt.hints}, {"state", 0}});
  }

  Value hunt(Player& player, const Value& request) {
    Hunt& hunt = player.of<Hunt>();
    const bool isOnHunt = hunt.pos != 0;
    switch (request["op"].toInt()) {
      case E_TREASURE_OPT::QUERY:
        return describe(hunt);
      case E_TREASURE_OPT::HINT:
        if (!isOnHunt || hunt.hints >= SystemParamConfig.value(180).toInt()) return code(kFailed);
        ++hunt.hints;
        return describe(hunt);
      case E_TREASURE_OPT::DIG:
        if (!isOnHunt) return code(kFailed);
        dig(player, std::exchange(hunt, {}).type);
        return describe(hunt);
      case E_TREASURE_OPT::GIVE_UP:
        hunt = {};
        return describe(hunt);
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
    return describe(hunt);
  }

  int areaOf(Player& player) const {
    return std::max(1, calcGridAreaIdByKey(server_.world.castles.posOf(player)));
  }

  /// Most digs bring something at once. Others let monsters run off with it, or boxes fly about.
  void dig(Player& player, int type) {
    constexpr int kHasDug = 4;
    constexpr std::pair<int, int> kChances[] = {{TREASURE_EVENT_TYPE::GAIN_AWARD, 60},
                                                {TREASURE_EVENT_TYPE::STEAL_MON, 20},
                                                {TREASURE_EVENT_TYPE::DROP_BOX, 20}};
    const int kind = drawFrom(kChances, &std::pair<int, int>::second).first;
    const int event = type * 100 + kind;
    int subject = 0;
    std::vector<Triple> awards;
    if (kind == TREASURE_EVENT_TYPE::GAIN_AWARD) {
      for (const std::int64_t key : TreasureMapEventConfig.good_outcome(event)) {
        awards.push_back(drawDrop(static_cast<int>(key)));
      }
      player.grant(awards);
    } else {
      subject = scatter(player, TreasureMapEventConfig.params(event));
    }
    player.push(
        kFind,
        Value::record(
            {{"op", kHasDug}, {"event_id", event}, {"question_id", subject}, {"awards", listGains(awards)}}));
  }

  /// Lets monsters or boxes that suit his castle appear around it. Answers which.
  int scatter(Player& player, const std::vector<std::int64_t>& monsters) {
    constexpr int kCount = 10;
    constexpr double kStay = 2 * 3600;
    if (monsters.empty()) return 0;
    const auto level =
        static_cast<std::size_t>(std::max(1, buildingLevelOf(player, E_BUILDING_TYPE::DONGFU)));
    const int monster = static_cast<int>(monsters[std::min(level, monsters.size()) - 1]);
    Ground& ground = server_.world.ground;
    const double end = server_.now() + kStay;
    for (int i = 0; i < kCount; ++i) {
      const int pos = ground.findFreeIn(areaOf(player));
      if (pos == 0) continue;
      ground.place(pos, Monster{.npc = monster, .end = end});
      server_.at(end, {this, [this, pos, end] { clear(pos, end); }});
    }
    return monster;
  }

  void clear(int pos, double end) {
    const Monster* monster = server_.world.ground.findMonster(pos);
    if (monster && monster->end == end) server_.world.ground.removeMonster(pos, false);
  }

  /// Nothing that turns up waits for an answer.
  Value tellFind(Player&, const Value&) { return code(0); }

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
      player.grant(row->drop_award);
    }
    return Value::record({{"code", 0}, {"used_num", opened}});
  }
};

const FeatureEntry<Treasures> featureEntry;

}  // namespace
}  // namespace server
