#pragma once

#include <cstdint>

#include "engine/core/Value.h"
#include "server/fight/Lineup.h"

namespace server {

/// Lets two lineups fight and gives the report, which clients replay: the sides, the rounds and who has won.
/// The same seed gives the same fight. Each lineup has somebody who fights.
engine::Value fight(const Lineup& challenger, const Lineup& defender, std::uint64_t seed);

}  // namespace server
