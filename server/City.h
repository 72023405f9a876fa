#pragma once

#include <cstdint>

namespace server {

class Player;

/// Of the highest building of a type, an `E_BUILDING_TYPE`; 0 while he has none.
int buildingLevelOf(Player& player, int type);
/// 0 while he hasn't researched it.
int technologyLevelOf(Player& player, int technology);

/// The highest level to which a player's blacksmith refines equipment; 0 while he has none.
int equipLimitOf(const Player& player);

/// How high his companions can rise in his training ground.
int companionLimitOf(const Player& player);

/// The soldiers of his city.
std::int64_t soldiersOf(const Player& player);

}  // namespace server
