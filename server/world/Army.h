#pragma once

#include <cstdint>

#include "server/fight/Lineup.h"

namespace server {

class Player;

/// Who fights in a player's team on the map. A team that lacks soldiers is weaker by as much.
Lineup armyOf(Player& player, int team);
/// What a fight costs a team. Some of the soldiers recover at once, and more where the player has studied it.
struct Losses {
  std::int64_t all = 0;
  std::int64_t healed = 0;
  std::int64_t healedByArts = 0;
};
/// It has cost this share of them.
Losses loseSoldiers(Player& player, int team, double share);
/// A march takes spirit of each companion. Gives how much in all; 0 when somebody has none left.
int tire(Player& player, int team, double now);

}  // namespace server
