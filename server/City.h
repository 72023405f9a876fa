#pragma once

namespace server {

class Player;

/// The highest level to which a player's blacksmith refines equipment; 0 while he has none.
int equipLimitOf(const Player& player);

}  // namespace server
