#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "types/FriendType.h"
#include "types/Triple.h"

/// One thing that this player and another have done with each other. Not every kind fills every field.
struct InteractRecord {
  int interact_type = 0;  // an `E_INTERACT_TYPE`
  std::int64_t id = 0;    // of flowers and shards
  double time = 0;

  struct Other {
    std::int64_t player_id = 0;
    std::string nick;
    int dh = 1;
    int avatar = 0;
    int pendant = 0;
    int title = 0;
  };
  Other otherinfo;

  enum State { AwardWaits = 0, Done = 1, UnderWay = 2 };
  int state = Done;  // only journeys have others
  std::vector<Triple> award;
  int intimate = 0;  // intimacy that it has brought

  // Journeys.
  int invite_type = 0;  // not 0: the other one has invited this player
  int times = 1;

  // Flowers.
  int f_type = 0;  // 1: from the other one
  bool is_read = true;
  int num = 0;
  std::string content;  // the words that came with them

  // Visits.
  bool is_visited = false;  // the other one has been here
  int event_id = 0;
  int index = 0;

  // Shards.
  int c_type = 0;  // 1: from the other one
};

InteractRecord parseInteractRecord(int type, const engine::Value& entry);
/// All records of the server's answer: first the journeys whose award waits, then the newest.
std::vector<InteractRecord> parseInteractRecords(const engine::Value& answer);
