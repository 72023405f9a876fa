#pragma once

#include <vector>

#include "engine/core/Value.h"
#include "types/Triple.h"

/// What a walk has led to: an event of `TravelDB::getEventData`, with what it has brought already.
struct TravelMeeting {
  int type = 0;   // an `E_TRAVEL_EVENT_TYPE`
  int event = 0;  // 0 for none
  std::vector<Triple> award;
  int npc = 0;  // the companion whom the player meets

  /// A companion whose card is among the award.
  struct Recruit {
    int id = 0;
    bool isKnown = false;  // the player had him before
  };
  std::vector<Recruit> recruits;
};

/// To be read as soon as the reply comes: the companions that it brings join the player's a little later.
TravelMeeting parseTravelMeeting(const engine::Value& reply);
