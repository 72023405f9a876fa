#pragma once

#include <cstdint>

#include "engine/core/Value.h"
#include "server/Kept.h"

namespace server {

class GameServer;
class Player;

/// Where somebody is in a scene that players share; scenes are numbered by index × 10 + `GAME_SCENE_TYPE`.
struct Walk {
  std::int64_t scene = 0;  // 0 for none
  engine::Value place;     // x, y and direction
  bool isPaired = false;   // sits with somebody
};
KEPT(Walk, scene, place, isPaired)

/// The ground of a league.
std::int64_t groundOf(int league);
/// Puts him somewhere else in his scene, which his client carries out.
void seat(Player& player, const engine::Value& place);
/// Tells everybody in a scene of everybody there.
void tellScene(const GameServer& server, std::int64_t scene);

}  // namespace server
