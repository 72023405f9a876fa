#pragma once

namespace server {

class GameServer;

/// Lets some thirty players without a client move in, so that nobody plays in an empty world.
void settleNeighbours(GameServer& server);

/// Another day: all of them have become a little stronger.
void trainNeighbours(GameServer& server);

}  // namespace server
