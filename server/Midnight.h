#pragma once

#include <cstdint>

#include "engine/core/Handler.h"

namespace server {

class GameServer;

/// When a day begins, as `GameServer::today` counts them.
constexpr double startOf(std::int64_t day) { return static_cast<double>(day) * 86400 - 8 * 3600; }

/// The number of the week, which begins on Monday.
constexpr std::int64_t weekOf(std::int64_t day) { return (day + 3) / 7; }

/// Runs the action at the beginning of each day from now on.
void eachMidnight(GameServer& server, const engine::Callback& action);

}  // namespace server
