#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Node;
}

/// What a team is picked for.
struct TeamChoice {
  int target = 0;  // an `SLG_UNIT_TYPE`; caves cost no stamina
  /// Without it the player edits his teams.
  engine::Handler<void(int team)> choose = {};
};

// The teams of the world map as pages of other screens.

/// All of them with their lineups, or those that could set out now.
void openTeamEditor(engine::Node& place, const TeamChoice& choice = {});
/// What they do, and who is on his way to the player.
void openTeamStatus(engine::Node& place);
