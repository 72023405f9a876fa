#pragma once

/// Where a run through the ghost tower stands on its floor.
namespace E_GHOST_DUP_STATE {
enum Type {
  NORMAL = 0,  // before the monster
  DEAD = 1,    // beaten by it
  CAN_GET_BOX_AWARD = 2,
  CAN_DRAW_CARD = 3,
  FINISHED = 4,  // there is no further floor
};
}  // namespace E_GHOST_DUP_STATE
