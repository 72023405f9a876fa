#pragma once

#include "server/Daily.h"
#include "server/Kept.h"

namespace server {

/// How far a player has come in a tower.
struct TowerClimb {
  struct Today {
    int sweeps = 0;
    int bought = 0;
  };
  int passed = 0;  // floors
  Daily<Today> today;
};
KEPT(TowerClimb::Today, sweeps, bought)
KEPT(TowerClimb, passed, today)

struct TowerClimbs {
  TowerClimb ancientTower;
  TowerClimb treasureCaves;
};
KEPT(TowerClimbs, ancientTower, treasureCaves)

}  // namespace server
