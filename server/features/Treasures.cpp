#include <algorithm>
#include <array>
#include <vector>

#include "config/SystemParamConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldAreaConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "server/Drops.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/Records.h"
#include "types/SlgType.h"
#include "types/Tools.h"

using engine::Value;

namespace server {
namespace {

constexpr int kHunt = 31160;
constexpr int kFind = 31161;

/// What a player looks for with a map.
struct Hunt {
  int pos = 0;  // 0 while he is on none
  int type = 0;
  int hints = 0;
};

/// The hunts that treasure maps lead to.
class Treasures : public Feature {
 public:
  explicit Treasures(GameServer& server) : Feature(server) {
    commands<Treasures>({
        {31131, &Treasures::tellBox},
        {31132, &Treasures::takeBox},
        {kHunt, &Treasures::hunt},
        {kFind, &Treasures::tellFind},
    });
  }

 private:
  // --- the box that waits for the player ---

  struct Box {
    std::vector<Triple> awards;
  };

  Value tellBox(Player& player, const Value&) {
    return Value::record({{"awards", listGains(player.of<Box>().awards)}});
  }

  Value takeBox(Player& player, const Value&) {
    constexpr int kBox = 31131;
    const std::vector<Triple> awards = std::exchange(player.of<Box>().awards, {});
    if (awards.empty()) return code(kFailed);
    player.grant(awards);
    player.push(kBox, tellBox(player, {}));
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

  Value setOut(Player& player, int type, int map) {
    Hunt& hunt = player.of<Hunt>();
    if (hunt.pos != 0) return code(kFailed);
    if (const int missing = player.spend({tools(map)})) return code(missing);
    hunt = {.pos = hide(), .type = type};
    return describe(hunt);
  }

  /// Anywhere in the outer areas.
  static int hide() {
    auto& random = engine::randomSource();
    const auto place = [&random] { return static_cast<int>(random.whole(1, SlgMapGridCnt)); };
    return convetGridToKey(place(), place());
  }

  /// The player gets what he has dug up.
  void dig(Player& player, int type) {
    constexpr int kHasDug = 4;
    const int event = type * 100 + TREASURE_EVENT_TYPE::GAIN_AWARD;
    std::vector<Triple> awards;
    for (const std::int64_t key : TreasureMapEventConfig.good_outcome(event)) {
      awards.push_back(drawDrop(static_cast<int>(key)));
    }
    player.grant(awards);
    player.push(kFind, Value::record({{"op", kHasDug}, {"event_id", event}, {"awards", listGains(awards)}}));
  }

  /// Nothing of what turns up waits for an answer.
  Value tellFind(Player&, const Value&) { return code(0); }
};

const FeatureEntry<Treasures> featureEntry;

}  // namespace
}  // namespace server
