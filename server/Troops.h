#pragma once

#include <cstdint>

namespace server {

class Player;

/// The soldiers of a player's team on the world map, and for how many it has room.
struct TroopSoldiers {
  std::int64_t num = 0;
  std::int64_t max = 0;
};
TroopSoldiers soldiersIn(Player& player, int troop);

}  // namespace server
