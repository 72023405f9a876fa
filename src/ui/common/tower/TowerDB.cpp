/*
 * Keeps two numbers from the server, the last floor passed and the sweeps left, and derives the
 * rest from them and the tower's table of floors.
 */
#include "ui/common/tower/TowerDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "data/GameSystemCom.h"
#include "ui/common/tower/Tower.h"

using engine::Value;

void TowerDB::clear() {
  passed_ = 0;
  sweeps_ = 0;
}

void TowerDB::onProtocol(int command, const Value& data) {
  if (command != tower_.state) return;
  // In a tower of 50 floors a reported 60 becomes 50 and -1 becomes 0, so passed_ stays within the
  // table.
  passed_ = std::clamp(data[tower_.passed].toInt<int>(), 0, getMaxDupId());
  sweeps_ = std::max(data["fast_times"].toInt<int>(), 0);
}

// With 50 floors, 0 passed gives 1, 49 gives 50, and 50 stays at 50.
int TowerDB::getCurDupId() const { return std::min(passed_ + 1, getMaxDupId()); }

int TowerDB::getMaxDupId() const { return static_cast<int>(tower_.floors().size()); }

int TowerDB::getRedNum() const { return Game->gameSystemCom->checkSystemOpen(tower_.system) ? sweeps_ : 0; }

const TowerFloor& TowerDB::getFloor(int floor) const {
  // Static because it is returned by reference and has to outlive the call.
  static const TowerFloor none;
  const auto& floors = tower_.floors();
  return floor < 1 || floor > std::ssize(floors) ? none : floors[static_cast<std::size_t>(floor) - 1];
}

TowerMonster TowerDB::getCurMonsterData(int floor) const {
  const int stage = getFloor(floor == 0 ? getCurDupId() : floor).stage;
  const auto monster = DungeonConfig.monster_id(stage);
  return {.dup_id = stage,
          .name = MonsterConfig.name(monster),
          .spine_ani = MonsterConfig.spine_ani(monster),
          .restrain_id = static_cast<int>(MonsterConfig.restrain_id(monster))};
}
