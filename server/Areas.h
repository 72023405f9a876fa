#pragma once

#include "engine/core/Value.h"

namespace server {

class Player;

/// The highest area of the world map that the player's castle may move to: he has done all that the areas up
/// to there ask for.
int highestAreaOf(Player& player);
/// That, where his castle stands, and the areas whose award he has taken.
engine::Value describeAreas(Player& player);

}  // namespace server
