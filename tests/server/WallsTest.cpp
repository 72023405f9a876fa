/*
 * Compares the shipped tables with each other, without playing: the power of each main stage with
 * that of the stages before it, and the cost of each upgrade with the room in the warehouse.
 */
#include "config/DungeonConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgTechLvConfig.h"
#include "server/fight/Lineup.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/BattleType.h"
#include "types/HallBuildingType.h"

namespace {

/// What would stop every player, however long he plays.
class WallsTest : public PlayTest {};

TEST_F(WallsTest, NoStageIsMuchStrongerThanThoseBefore) {
  constexpr double kStep = 1.15;
  constexpr int kBeginning = 7;  // until then players get stronger with every task
  double strongest = 0;
  for (const DungeonConfigRow& stage : DungeonConfig.getRows()) {
    if (stage.type != BatDungeonType::MAIN_LINE) continue;
    const auto power = static_cast<double>(server::monstersOf(static_cast<int>(stage.id)).power);
    if (stage.id > kBeginning) {
      EXPECT_LE(power, strongest * kStep) << stage.name;
    }
    // The bar is the strongest stage so far, not the last one, so an easy stage doesn't lower it.
    // After 1000 and 800 the next may have up to 1150.
    strongest = std::max(strongest, power);
  }
}

/// A warehouse is as high as the castle when somebody saves for the next level.
TEST_F(WallsTest, UpgradesFitIntoTheWarehouse) {
  const auto roomFor = [](int resource, std::int64_t level) {
    const int warehouse = getBuildingLvidByType(E_BUILDING_TYPE::CANGKU, static_cast<int>(level));
    for (const Triple& room : SlgBuildLvConfig.limit_param(warehouse, E_BUILDING_LIMIT_TYPE::CAPACITY)) {
      if (room.id == resource) return room.amount;
    }
    // A resource without a capacity entry has no room, so any cost in it fails the check.
    return 0.0;
  };
  const auto check = [&](const auto& row, std::int64_t level) {
    for (const Triple& cost : row.up_need_reource) {
      if (cost.type != E_ROLE_ATTR_TYPE::RESOURCE) continue;
      EXPECT_LE(cost.amount, roomFor(cost.id, level)) << row.id << ' ' << row.name;
    }
  };
  // The last two digits of the id are the level: an id of 1203 would give 3.
  for (const SlgBuildLvConfigRow& row : SlgBuildLvConfig.getRows()) check(row, row.id % 100);
  for (const SlgTechLvConfigRow& row : SlgTechLvConfig.getRows()) {
    // Technologies are measured by the highest building level they need, and by 1 if they need
    // none.
    std::int64_t level = 1;
    for (const Pair& need : row.up_need_builds) level = std::max(level, need.second);
    check(row, level);
  }
}

}  // namespace
