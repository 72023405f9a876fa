#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <map>
#include <vector>

#include "server/Kept.h"
#include "types/DeployType.h"

namespace server {

class Player;

/// How many companions fight at once.
constexpr std::size_t kLineupPositions = 5;

/// Who stands in a lineup, by position, and its talismans, by kind; 0 for a free place.
struct StoredLineup {
  std::vector<int> companions;
  std::array<std::int64_t, 3> talismans{};
  int kind = E_DEPLOY_TYPE::ATTENDANT;  // or that of a daily dungeon
  bool isTroop = false;                 // on the world map; the kind is its number
};
KEPT(StoredLineup, companions, talismans, kind, isTroop)

/// What a player has stored.
struct Lineups {
  std::map<int, StoredLineup> own;  // by their kinds
  std::map<int, StoredLineup> troops;
};
KEPT(Lineups, own, troops)

/// Who stands in a troop for the world map.
StoredLineup& troopOf(Player& player, int troop);
/// One that he has never set is like his main lineup. Who has come far begins with his strongest one.
StoredLineup findLineup(Player& player, int kind = E_DEPLOY_TYPE::ATTENDANT);
/// Of all companions and talismans that he has, wherever they are.
StoredLineup strongestLineup(Player& player, int kind);

}  // namespace server
