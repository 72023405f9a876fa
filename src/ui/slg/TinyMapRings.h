#pragma once

#include "engine/core/Geometry.h"
#include "types/SlgType.h"

// The mini map squeezes the world into rings, one for each area: the outermost is the widest, the innermost a
// small disc. Points lie round the middle, and go up to 1 in each direction.

engine::Vec2 findInRings(SlgGrid tile);
/// Corners and the middles of edges come back to themselves, what lies between some tiles away.
SlgGrid findByRings(engine::Vec2 point);
