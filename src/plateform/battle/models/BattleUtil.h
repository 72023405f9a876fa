#pragma once

#include "engine/core/Geometry.h"
#include "types/BattleType.h"
#include "types/CommType.h"

/// The sides in the order in which things happen to both.
inline constexpr SideEnum::Type AllSidesTab[] = {SideEnum::ME, SideEnum::ENEMY};
constexpr SideEnum::Type getOppositeSide(SideEnum::Type side) {
  return side == SideEnum::ME ? SideEnum::ENEMY : SideEnum::ME;
}

/// Which side of a battle the player of this client is.
enum class BatRolePlay { ATK, DEF, OTHER };

/// What an attack is to the turn that it belongs to.
enum class BatDamType {
  Normal,   // the companion's own
  Double,   // chained to it
  LeadAtk,  // by the leader, after it
  Fabao,    // by a talisman, after that
};

/// What the pop-up describes.
enum class BattleDescType { SKILL, BUFF, TAILISMAN };

/// How fast a battle plays: the time scale of the whole game meanwhile.
namespace BattleSpeed {
inline constexpr double SpeedOri = 1.2;  // shown as "x1"
inline constexpr double SpeedUp = 2;
inline constexpr double SpeedThree = 3;
inline constexpr double SpeedSlow = 0.33;  // the last blow
}  // namespace BattleSpeed

/// How long figures take to come and go.
namespace BatActorVar {
inline constexpr double AppearTime = 0.4;
inline constexpr double DisappearTime = 0.3;
}  // namespace BatActorVar

/// Sizes of skeletons.
namespace BATTLE {
inline constexpr float ENEMY_SCALE = 0.45F;
inline constexpr float SELF_SCALE = 0.55F;
}  // namespace BATTLE

namespace BATNameColor {
inline constexpr engine::Color ENEMY_NAME{117, 227, 106};
inline constexpr engine::Color COMMENT{240, 215, 120};
inline constexpr engine::Color SYSTEM_NAME{255, 133, 53};
inline constexpr engine::Color DARK{77, 77, 77};
}  // namespace BATNameColor

/// Frames of monsters' head cards by quality, 1 to 15.
extern const IconTable BattleRingColor;

/// What the parts of a battle tell each other. All carry {side}.
namespace BattleEvent {
inline constexpr const char* BATTLE_HP_EVENT = "BATTLE_HP_EVENT";
inline constexpr const char* BATTLE_CRIT_EVENT = "BATTLE_CRIT_EVENT";
/// The front bar has moved; also {percent}.
inline constexpr const char* BATTLE_HP_BAR_PERCENT_CHANGE_EVENT = "BATTLE_HP_BAR_PERCENT_CHANGE_EVENT";
}  // namespace BattleEvent

/// Skill timelines count in frames, 30 a second.
constexpr double timeFromFrame(double frames = 10) { return frames / 30; }
