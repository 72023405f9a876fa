/*
 * Answers a handful of world map commands with fixed replies; no player data is read or changed.
 */
#include "server/Feature.h"
#include "server/Player.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

/// The world map.
class WorldMap : public Feature {
 public:
  explicit WorldMap(GameServer& server) : Feature(server) {
    // A command listed here with answerEmptily gets nothing but code 0. One that needs data in its
    // reply has to have a method of its own.
    commands<WorldMap>({
        {31100, &WorldMap::describeMap},
        {31107, &WorldMap::answerEmptily},
        {31113, &WorldMap::answerEmptily},
        {31123, &WorldMap::answerEmptily},
        {31149, &WorldMap::answerCastle},
        {31200, &WorldMap::answerEmptily},
    });
  }

 private:
  Value answerEmptily(Player& /*player*/, const Value& /*request*/) { return code(0); }
  Value describeMap(Player& /*player*/, const Value& /*request*/) { return code(0); }
  // The request's "op" goes back unchanged, and the state is the same for everybody.
  Value answerCastle(Player& /*player*/, const Value& request) {
    return Value::record({{"code", 0}, {"op", request["op"]}, {"state", SLG_MY_CASTLE_STATE::NotInit}});
  }
};

const FeatureEntry<WorldMap> featureEntry;

}  // namespace
}  // namespace server
