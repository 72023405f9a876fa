#pragma once

#include <cstdint>

namespace server {

class GameServer;

/// Whether an activity, a key of `ActivityConfig`, is on now.
bool isActivityOn(const GameServer& server, std::int64_t activity);

}  // namespace server
