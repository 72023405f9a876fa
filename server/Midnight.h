#pragma once

#include "engine/core/Handler.h"

namespace server {

class GameServer;

/// Runs the action at the beginning of each day from now on.
void eachMidnight(GameServer& server, const engine::Callback& action);

}  // namespace server
