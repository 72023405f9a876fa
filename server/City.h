#pragma once

#include <cstdint>

namespace server {

class Player;

/// The highest level to which a player's blacksmith refines equipment; 0 while he has none.
int equipLimitOf(const Player& player);

/// How high his companions can rise in his training ground.
int companionLimitOf(const Player& player);

/// The soldiers of his city.
std::int64_t soldiersOf(const Player& player);

}  // namespace server
