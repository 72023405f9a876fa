#pragma once

#include <cstdint>

#include "engine/core/Value.h"
#include "server/fight/Lineup.h"

namespace server {

class Player;

/// Somebody's main lineup, made as strong as an opponent should be.
Lineup rivalOf(Player& player, std::int64_t power);
/// What others learn of it before the fight.
engine::Value describeRival(Player& player, const Lineup& lineup);

}  // namespace server
