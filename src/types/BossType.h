#pragma once

/// What somebody does in the scene of the world boss.
namespace E_BOSS_ROLE_STATE {
enum Type {
  DEAD = 0,  // beaten, until he is revived
  IDLE = 1,
  BATTLE = 2,
};
}  // namespace E_BOSS_ROLE_STATE
