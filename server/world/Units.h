#pragma once

#include "engine/core/Value.h"

namespace server {

class Player;
class World;

/// What stands on a tile, as marches, attacks and reports name it.
engine::Value describeUnit(World& world, int pos);
/// A player's castle, wherever it is.
engine::Value describeCastleUnit(World& world, Player& player);

}  // namespace server
