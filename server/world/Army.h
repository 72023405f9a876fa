#pragma once

#include <cstdint>

#include "server/fight/Lineup.h"

namespace server {

class Player;

/// Who fights in a player's team on the map. A team that lacks soldiers is weaker by as much.
Lineup armyOf(Player& player, int team);
/// A fight has cost the team this share of its soldiers. Gives how many.
std::int64_t loseSoldiers(Player& player, int team, double share);
/// A march takes spirit of each companion. Gives how much in all; 0 when somebody has none left.
int tire(Player& player, int team, double now);

}  // namespace server
