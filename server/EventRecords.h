#pragma once

#include <cstdint>

#include "server/Kept.h"

namespace server {

/// The best that a player has done in timed events, as the boards list it.
struct EventRecords {
  int lingshanRound = 0;        // the last one won
  int ghostFloor = 0;           // of the ghost tower
  std::int64_t bossDamage = 0;  // at the last visit of the world boss
  int bossFights = 0;           // at the same
  int arenaPlace = 0;           // the best in the rank arena; 0 for none
};
KEPT(EventRecords, lingshanRound, ghostFloor, bossDamage, bossFights, arenaPlace)

}  // namespace server
