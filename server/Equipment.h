#pragma once

namespace server {

class Player;

/// How many pieces he wears that are refined to this level at least.
int countEquipment(Player& player, int level);

}  // namespace server
