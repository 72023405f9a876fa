/*
 * Reads the short description of a map object from a server record into a `WorldUnit`.
 */
#include "ui/slg/WorldUnit.h"

#include <algorithm>

// Only the level is corrected: 0 or less becomes 1. Everything else is taken as sent.
WorldUnit readWorldUnit(const engine::Value& record) {
  return {.opp_type = record["opp_type"].toInt<int>(),
          .id = record["id"].toInt<int>(),
          .pos = record["pos"].toInt<int>(),
          .player_id = record["player_id"].toInt(),
          .name = record["name"].toText(),
          .dh = record["dh"].toInt<int>(),
          .lv = std::max(1, record["lv"].toInt<int>()),
          .totle_prosperity = record["totle_prosperity"].toInt(),
          .reduce_prosperity = record["reduce_prosperity"].toInt()};
}
