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
};

inline TravelMeeting parseTravelMeeting(const engine::Value& reply) {
  return {.type = reply["event_type"].toInt<int>(),
          .event = reply["event_id"].toInt<int>(),
          .award = gainsOf(reply["award"]),
          .npc = reply["npc"].toInt<int>()};
}
