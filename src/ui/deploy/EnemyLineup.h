#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/AttendantData.h"
#include "types/DeployType.h"
#include "types/TalismanData.h"
#include "ui/deploy/DeployDB.h"

namespace engine {
class Value;
}

/// Whom the player is going to meet. Monsters show their skills, players their companions.
struct EnemyLineup {
  std::string name;
  std::optional<engine::Color> nameColor;
  std::string figure;  // the path of its skeleton
  std::optional<std::int64_t> power;
  std::int64_t uphand = 0;
  /// In the order of their places; without a companion the skill shows.
  struct Fighter {
    AttendantPtr companion;
    int skill = 0;
  };
  std::vector<Fighter> fighters;
  struct Talisman {
    TalismanData talisman;
    bool showsSkill = false;
  };
  std::vector<Talisman> talismans;
  std::optional<RaceCounts> halo;  // nothing while it is a secret
  // On the world map: the soldiers with what they strike and withstand.
  std::int64_t soldier_num = 0;
  std::int64_t dam_level = 0;
  std::int64_t resist_level = 0;
};

/// Who waits in a stage of `DungeonConfig`. A player's figure can stand for the monster's.
EnemyLineup enemyOfStage(int stage, int monster, bool isPlayerFigure = false);
/// The stage's own monster.
EnemyLineup enemyOfStage(int stage);
/// Who defends a monster, mine or cave of the world map, by an `SLG_UNIT_TYPE` and its id. Castles have their
/// players for that.
std::optional<EnemyLineup> getUnitDefTeamInfo(int unit, int id);
/// A player, as the arenas describe him.
EnemyLineup enemyPlayer(const engine::Value& record);
/// A player's team on the world map, as reports describe it.
EnemyLineup enemyTeam(const engine::Value& record);
