#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "lib/protocol/Commands.h"
#include "server/Feature.h"
#include "server/Player.h"
#include "server/World.h"
#include "types/SlgType.h"

using engine::Value;

namespace server {
namespace {

/// Finds things on the world map for players.
class WorldSearch : public Feature {
 public:
  explicit WorldSearch(GameServer& server) : Feature(server) {
    commands<WorldSearch>(
        {{Cmd::world_search, &WorldSearch::find}, {Cmd::rare_spots, &WorldSearch::tellRareSpots}});
  }

 private:
  /// The nearest one to his castle, by the types of `WorldSearchConfig`.
  Value find(Player& player, const Value& request) {
    const auto type = request["type"].toInt();
    const auto subType = request["sub_type"].toInt();
    const auto level = request["lv"].toInt();
    const int castle = server_.world.castles.posOf(player);
    Ground& ground = server_.world.ground;
    int found = 0;
    if (type == SLG_UNIT_TYPE::Monster) {
      found = ground.findNearest(castle, [=](const Monster& monster) {
        const auto* row = WorldMonsterConfig.find(monster.npc);
        return row && row->type == SLG_MON_TYPE::Nomarl && row->subtype == subType && row->lv == level;
      });
    } else if (type == SLG_UNIT_TYPE::Mine) {
      found = ground.findNearest(castle, [=](const Mine& mine) {
        const auto* row = WorldMineConfig.find(mine.npc);
        return row && row->mine_type == SLG_MINE_TYPE::Nomarl && row->type == subType && row->lv == level;
      });
    }
    return Value::record({{"code", 0}, {"pos", found}});
  }

  Value tellRareSpots(Player&, const Value&) { return server_.world.rareSpots.describe(); }
};

const FeatureEntry<WorldSearch> worldSearchEntry;

}  // namespace
}  // namespace server
