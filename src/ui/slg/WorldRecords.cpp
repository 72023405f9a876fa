/*
 * Turns the server's records of the world map into plain structs, with one reader for each kind.
 * The width of mines, monsters and caves isn't read from the record but looked up in their tables
 * by `npc_id`, while a march carries the size of each end packed together with its tile. The
 * readers keep no state and can be called in any order. Where a struct promises a range, such as a
 * level of at least 1, it is enforced here.
 */
#include "ui/slg/WorldRecords.h"

#include <algorithm>

#include "config/WorldFairyLandConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "types/SlgType.h"

using engine::Value;

namespace {

template <class Table>
int sizeIn(const Table& table, int id) {
  // A missing row and a size below 1 both count as one tile, so nobody gets a width of 0.
  const auto* row = table.find(id);
  return row ? static_cast<int>(std::max<std::int64_t>(row->size, 1)) : 1;
}

struct LineEnd {
  int pos = 0;
  int size = 0;
};

/// Sent as the key of the tile × 10 + the size of what stands there.
LineEnd readLineEnd(const Value& coded) {
  // 12343 splits into size 3 and key 1234.
  const int size = coded.toInt<int>() % 10;
  const int key = coded.toInt<int>() / 10;
  // The key names a corner, so for three tiles it is moved to the middle. Other sizes keep the key
  // as it came.
  return {size == 3 ? transGridKeyCenter(key, size) : key, size};
}

}  // namespace

MineInfo readMineInfo(const Value& record) {
  // Read once, as it serves both as the row and as the key for the width.
  const int mine = record["npc_id"].toInt<int>();
  return {.pos = record["pos"].toInt<int>(), .npc_id = mine, .objSize = sizeIn(WorldMineConfig, mine)};
}

MonsterInfo readMonsterInfo(const Value& record) {
  const int monster = record["npc_id"].toInt<int>();
  return {.pos = record["pos"].toInt<int>(),
          .npc_id = monster,
          .left_hp = record["left_hp"].toInt<int>(),
          .objSize = sizeIn(WorldMonsterConfig, monster)};
}

CollectInfo readCollectInfo(const Value& record) {
  // The fields are named in the order in which the struct declares them, which the language
  // demands; a new one has to go to the same place in both.
  return {.pos = record["pos"].toInt<int>(),
          .player_id = record["player_id"].toInt(),
          .league_id = record["league_id"].toInt(),
          .name = record["name"].toText(),
          .soldier_lv = record["soldier_lv"].toInt<int>(),
          .start_time = record["start_time"].toReal(),
          .end_time = record["end_time"].toReal()};
}

CastleInfo readCastleInfo(const Value& record) {
  // Total and loss are passed on as sent; what is left is worked out where it shows, in
  // WorldCastel::updateInfo().
  return {.pos = record["pos"].toInt<int>(),
          .player_id = record["player_id"].toInt(),
          .league_id = record["league_id"].toInt(),
          .name = record["name"].toText(),
          .lv = record["lv"].toInt<int>(),
          .totle_prosperity = record["totle_prosperity"].toInt(),
          .reduce_prosperity = record["reduce_prosperity"].toInt(),
          .safe_state = record["safe_state"].toInt<int>()};
}

CaveInfo readCaveInfo(const Value& record) {
  const int cave = record["npc_id"].toInt<int>();
  return {.pos = record["pos"].toInt<int>(),
          .npc_id = cave,
          .lv = std::max(record["lv"].toInt<int>(), 1),
          .left_hp = std::max<std::int64_t>(record["left_hp"].toInt(), 0),
          .total_hp = record["total_hp"].toInt(),
          .objSize = sizeIn(WorldFairyLandConfig, cave)};
}

LineInfo readLineInfo(const Value& record) {
  // The sizes are kept as sent, without the lower limit of 1 that table widths have.
  const LineEnd start = readLineEnd(record["start_pos"]);
  const LineEnd end = readLineEnd(record["end_pos"]);
  return {.id = record["id"].toInt(),
          .start_pos = start.pos,
          .end_pos = end.pos,
          .start_size = start.size,
          .end_size = end.size,
          .start_time = record["start_time"].toReal(),
          .end_time = record["end_time"].toReal(),
          .line_type = record["line_type"].toInt<int>(),
          .soldier_lv = record["soldier_lv"].toInt<int>(),
          .soldier_num = record["soldier_num"].toInt(),
          .state = record["state"].toInt<int>()};
}
