#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

/// What stands on a tile of the world map, as marches, attacks and reports describe it.
struct WorldUnit {
  int opp_type = 0;            // an `SLG_UNIT_TYPE`
  int id = 0;                  // a monster's or mine's row, a castle's level, a cave's level × 10 + cave
  int pos = 0;                 // the key of its tile
  std::int64_t player_id = 0;  // whose it is; 0 for nobody's
  std::string name;            // the owner's, with his rank
  int dh = 0;
  int lv = 1;                          // of a cave
  std::int64_t totle_prosperity = 0;   // of a castle; for a cave its points
  std::int64_t reduce_prosperity = 0;  // what is lost of them

  bool operator==(const WorldUnit&) const = default;
};

WorldUnit readWorldUnit(const engine::Value& record);
