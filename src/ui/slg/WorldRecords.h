#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Value.h"

// What stands on the world map, as the server sends it. An object that covers several tiles is known by the
// one of largest x and y, `pos`. Times are server time stamps.

struct MineInfo {
  int pos = 0;
  int npc_id = 0;   // a row of `WorldMineConfig`
  int objSize = 1;  // how many tiles it is wide
};

struct MonsterInfo {
  int pos = 0;
  int npc_id = 0;  // a row of `WorldMonsterConfig`
  int left_hp = 0;
  int objSize = 1;
};

/// A troop that gathers at the mine of this tile.
struct CollectInfo {
  int pos = 0;
  std::int64_t player_id = 0;
  std::int64_t league_id = 0;  // 0 for none
  std::string name;            // the player's
  int soldier_lv = 0;
  double start_time = 0;
  double end_time = 0;
};

struct CastleInfo {
  int pos = 0;
  std::int64_t player_id = 0;
  std::int64_t league_id = 0;
  std::string name;
  int lv = 0;
  std::int64_t totle_prosperity = 0;
  std::int64_t reduce_prosperity = 0;  // what is lost of it
  int safe_state = 0;                  // 0 without a shield
};

/// A site of the contest.
struct CaveInfo {
  int pos = 0;
  int npc_id = 0;  // a row of `WorldFairyLandConfig`
  int lv = 1;
  std::int64_t left_hp = 0;  // never below 0
  std::int64_t total_hp = 0;
  int objSize = 1;
};

/// A march. Its ends are the middles of what stands there.
struct LineInfo {
  std::int64_t id = 0;
  int start_pos = 0;
  int end_pos = 0;
  int start_size = 0;
  int end_size = 0;
  double start_time = 0;
  double end_time = 0;
  int line_type = 0;  // names its picture
  int soldier_lv = 0;
  std::int64_t soldier_num = 0;
  int state = 0;  // an `SLG_WORLD_LINE_STATE`
};

MineInfo readMineInfo(const engine::Value& record);
MonsterInfo readMonsterInfo(const engine::Value& record);
CollectInfo readCollectInfo(const engine::Value& record);
CastleInfo readCastleInfo(const engine::Value& record);
CaveInfo readCaveInfo(const engine::Value& record);
LineInfo readLineInfo(const engine::Value& record);
