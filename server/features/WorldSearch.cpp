/*
 * Looks up positions on the world map: the nearest monster or mine of a wanted kind and level, and
 * the rare spots. `find` first checks the config tables for such a kind and only then lets
 * `Ground` search outwards from the player's castle, with the same condition applied to what
 * stands there. It changes nothing on the map.
 */
#include <algorithm>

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
    // Used twice, on the table's rows and on the row of each monster that the search meets, so
    // both steps agree on what is wanted. `isMine` does the same for mines.
    const auto isMonster = [=](const WorldMonsterConfigRow& row) {
      return row.type == SLG_MON_TYPE::Nomarl && row.subtype == subType && row.lv == level;
    };
    const auto isMine = [=](const WorldMineConfigRow& row) {
      return row.mine_type == SLG_MINE_TYPE::Nomarl && row.type == subType && row.lv == level;
    };
    // The whole map isn't searched for what doesn't exist.
    int found = 0;
    if (type == SLG_UNIT_TYPE::Monster && std::ranges::any_of(WorldMonsterConfig.getRows(), isMonster)) {
      found = ground.findNearest(castle, [&](const Monster& monster) {
        // A monster whose `npc` has no row is passed over.
        const auto* row = WorldMonsterConfig.find(monster.npc);
        return row && isMonster(*row);
      });
    } else if (type == SLG_UNIT_TYPE::Mine && std::ranges::any_of(WorldMineConfig.getRows(), isMine)) {
      found = ground.findNearest(castle, [&](const Mine& mine) {
        const auto* row = WorldMineConfig.find(mine.npc);
        return row && isMine(*row);
      });
    }
    // A search without a result is no failure: the code is still 0 and the position 0. So is one
    // for a type that is neither monster nor mine.
    return Value::record({{"code", 0}, {"pos", found}});
  }

  Value tellRareSpots(Player&, const Value&) { return server_.world.rareSpots.describe(); }
};

const FeatureEntry<WorldSearch> worldSearchEntry;

}  // namespace
}  // namespace server
