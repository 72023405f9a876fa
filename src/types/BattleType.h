#pragma once

// What battle reports say by numbers: the words that the server and the client share.

/// A side of a fight, and `suffer_part`, `damage_part` and the like.
namespace SideEnum {
enum Type {
  NONE = -1,
  ME = 1,     // the challenger, side A, at the bottom
  ENEMY = 2,  // the defender, side B, at the top
};
}  // namespace SideEnum

/// Who a side is.
namespace BatAttendType {
enum Type {
  PLAYER = 1,
  NPC = 2,  // a group of `MonsterConfig`
};
}  // namespace BatAttendType

/// The column `type` of `DungeonConfig`.
namespace BatDungeonType {
enum Type {
  MAIN_LINE = 1,
  ELITE = 2,
  DFT = 3,
  HARD_DUNGEON = 4,
  DAILY_DUNGEON = 5,
  GHOST = 6,
  MONSTER_DUP = 7,
};
}  // namespace BatDungeonType

/// The scene and the id of a fight that is no stage of a dungeon.
namespace BatSceneID {
enum Type { DFT = 999999 };
}  // namespace BatSceneID

namespace DamageType {
enum Type {
  HURT_HP = 1,
  ADD_HP = 2,
  ABSORB_HP = 3,
};
}  // namespace DamageType

namespace DamageResult {
enum Type {
  NORMAL = 1,
  CRIT = 2,
  DODGE = 3,
  BLOCK = 4,
  CRIT_BLOCK = 5,
  STEALTH = 6,
};
}  // namespace DamageResult

/// The column `damage_type` of `SkillConfig` and `BuffConfig`.
namespace BatDmgHurtType {
enum Type {
  PHYSIC = 1,
  MAGIC = 2,
};
}  // namespace BatDmgHurtType

/// What a step does with its buff.
namespace BuffOp {
enum Type {
  Remove = 1,
  Add = 2,
  Replace = 3,
  EffcShow = 4,  // only tells of it
};
}  // namespace BuffOp

/// What a step of a buff does to the HP of its side.
namespace BuffHpKind {
enum Type {
  HurtHP = 1,
  AddHP = 2,
  Other = 3,
};
}  // namespace BuffHpKind
