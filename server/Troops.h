#pragma once

#include <cstdint>
#include <vector>

struct AttendantData;

namespace server {

class Player;

/// Who stands in a player's troop for the world map.
std::vector<AttendantData*> companionsIn(Player& player, int troop);

/// The soldiers that they have with them, and how many they can lead.
struct TroopSoldiers {
  std::int64_t num = 0;
  std::int64_t max = 0;
};
TroopSoldiers soldiersIn(Player& player, int troop);

}  // namespace server
