#pragma once

#include "engine/core/Value.h"
#include "types/FightAttrs.h"

namespace server {

class Player;

/// What he wears at each position, as the protocol lists it.
engine::Value listWorn(Player& player);
/// What all that he wears gives together, at whatever position.
FightAttrs equipmentOf(Player& player);
/// Whether he has any, on himself or in his bag.
bool hasEquipment(Player& player);
/// How many pieces he wears that are refined to this level at least.
int countEquipment(Player& player, int level);
int countGodEquipment(Player& player);
/// To what all that he wears has been refined, together.
int refinementOf(Player& player);

}  // namespace server
