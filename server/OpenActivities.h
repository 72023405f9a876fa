#pragma once

#include <cstdint>

namespace server {

class GameServer;

/// To which activity an item belongs, a key of `ActivityContentConfig` that a client has sent; 0 for none.
std::int64_t activityOf(std::int64_t item);
/// Whether an activity, a key of `ActivityConfig`, is on now.
bool isActivityOn(const GameServer& server, std::int64_t activity);

}  // namespace server
