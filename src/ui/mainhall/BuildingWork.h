#pragma once

#include "types/HallBuildingType.h"

/// What goes on at a place of the home view, out of all that stands there.
struct BuildingWork {
  int kind = E_UPGRADE_KIND::BUILDING;  // of both jobs
  int running = 0;                      // the building or technology that rises now; 0 for none
  int waiting = 0;                      // while none does, the first that waits for its turn
  int collect = 0;                      // the first building where it's worth while to collect
  const char* news = nullptr;           // what calls the player there instead, by the key of its text
};

/// By an `E_BUILDING`.
BuildingWork getBuildingWork(int place);
/// The technology tree that the place shows, 1 or 2; 0 for none.
int getTreeOfBuilding(int place);
