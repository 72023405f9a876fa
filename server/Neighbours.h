#pragma once

namespace server {

class GameServer;

/// Lets some thirty players without a client move in, so that nobody plays in an empty world.
void settleNeighbours(GameServer& server);

}  // namespace server
