#pragma once

#include <cstdint>
#include <vector>

namespace server {

class Player;
struct StoredLineup;

/// How strong a lineup is by itself. The client works it out in the same way, and adds the soldiers.
struct Strength {
  std::int64_t power = 0;
  int initiative = 0;
};
Strength strengthOf(Player& player, const StoredLineup& lineup);

/// The key of `BattleRestrainConfig` for companions who stand together: three of a race or more strengthen
/// each other.
int resonanceOf(const std::vector<int>& companions);

/// The player's power follows that of his main lineup. Who began with some of his own keeps that besides.
void updatePower(Player& player);

}  // namespace server
