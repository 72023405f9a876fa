#pragma once

#include "types/AttrType.h"
#include "types/RowKey.h"

/// The places of the home view, keys of `HomeViewConfig`. Each shows some of the city's buildings, whose
/// kinds are `E_BUILDING_TYPE`, or none. Names that both have stand for different numbers.
namespace E_BUILDING {
enum Type {
  DOUFATAI = 1,
  SHANMEN = 2,
  DONGFU = 3,
  JIJIE = 4,
  JULINGTAI = 5,
  GUSHU = 6,
  ZIKUANG = 7,
  SHANGDIAN = 8,
  XIANCAO = 9,
  DAOHANG = 10,
  XIANQUAN = 11,
  TARNPOMELI = 12,  // the desk, where the protagonist sits
  PEN = 13,         // technology tree 1
  BOOK = 14,        // technology tree 2
};
}  // namespace E_BUILDING

/// A building or technology in its queue; what its widget draws.
namespace E_BUILDING_STATE {
enum Type {
  IDLE = 1,
  WAITING = 2,
  PROCESSING = 3,
  COLLECT = 4,  // only drawn
  DEACTIVE = 5,
};
}  // namespace E_BUILDING_STATE

/// What a building gives at a level: kinds of `limit_param` in `SlgBuildLvConfig`.
namespace E_BUILDING_LIMIT_TYPE {
enum Type {
  SOLDIER = 1,
  EQUIPLV = 2,
  OUTPUT = 3,   // an hour
  MAX_NUM = 4,  // the most output that it stores
  PROTECT_NUM = 5,
  CAPACITY = 6,
  BUILDING_UNLOCK = 7,
  ADD_EXP_MIN = 8,
};
}  // namespace E_BUILDING_LIMIT_TYPE

/// The city's two queues.
namespace E_UPGRADE_KIND {
enum Type {
  BUILDING = 1,
  TECH = 2,
};
}  // namespace E_UPGRADE_KIND

/// What is done to a queue of buildings or technologies.
namespace E_BUILDING_OPT {
enum Type {
  CANCEL = 0,
  UPGRADE = 1,
  FINISH = 2,
  SPEED_UP = 3,
  UPGRADE_FINISH = 4,
  COLLECT = 5,  // only in notifications
};
}  // namespace E_BUILDING_OPT

/// Kinds of conditions that the level-up screens list.
namespace E_BUILDING_CONDTION_TYPE {
enum Type {
  NORMAL = 1,
  QUEUE = 2,
  BUILDING = 3,
  RESOURCE = 4,
  TECH = 5,
};
}  // namespace E_BUILDING_CONDTION_TYPE

/// Effects of technologies: kinds of `dev_attr` in `SlgTechLvConfig`.
namespace E_TECHDEV_ATTR_TYPE {
enum Type {
  BUILDING_SPEED = 1,
  MAKE_SOLDIER_SPEED = 2,
  MARCH_SPEED = 3,
  RESOURCE_SPEED = 4,
  COLLECT_SPEED = 5,
  BATTLE_RECOVERY_SPEED = 6,
  SOLDIER_GRADE = 7,
  QUEUE_NUM = 8,
  REBORTH = 9,
};
}  // namespace E_TECHDEV_ATTR_TYPE

/// A slot of the building in which companions train. From NEED_TRAIN on it is unlocked.
namespace JLT_ITEM_STATE {
enum Type {
  LOCKED = 1,
  NEED_UNLOCK = 2,
  NEED_TRAIN = 3,
  TRAINING = 4,
};
}  // namespace JLT_ITEM_STATE

inline constexpr int BuildingMaxLevel = 30;
inline constexpr int TechMaxLevel = 30;
/// An upgrade only starts while fewer are running.
inline constexpr int BuildingQueueMax = 20;

/// The kind of a building: buildings are numbered kind × 10 + index.
constexpr int getBuildingType(int buildingId) { return buildingId / 10; }
/// Keys of `SlgBuildLvConfig` and `SlgTechLvConfig`.
constexpr std::int64_t getBuildingLvidByType(int buildingType, int level) {
  return rowKey(buildingType, 100, level);
}
constexpr std::int64_t getTechLvid(int technologyId, int level) { return rowKey(technologyId, 100, level); }
