#pragma once

#include <string>
#include <vector>

#include "types/SystemFuncType.h"
#include "types/Triple.h"

struct TowerFloor {
  std::string name;
  int stage = 0;                        // of `DungeonConfig`
  std::vector<Triple> firstAward = {};  // of the first victory
  std::vector<Triple> sweepAward = {};
};

/// A tower, whose floors are beaten one after another. All that differs between the towers stands here, and
/// in their layouts.
struct Tower {
  static constexpr int kSweeps = 3;  // a day

  E_SYSTEM_TYPE::Type system;
  const std::vector<TowerFloor>& (*floors)();  // from the lowest up

  // Commands. The state names the last floor passed in a field of its own.
  int state;
  int sweep;
  int battle;
  const char* passed;

  int battleKind;      // an `E_BATTLE_TYPE`
  int strategyKind;    // a `DungeonCom::StrategyKind`
  int sweepsForSale;   // a key of `ShopConfig`
  const char* screen;  // class names, for guides
  const char* sweeping;
  const char* layout;
  const char* rules;     // a text
  const char* onClosed;  // the event that its screen has closed
};

/// From a table of floors.
template <class Table>
std::vector<TowerFloor> listFloors(const Table& table) {
  std::vector<TowerFloor> floors;
  for (const auto& row : table.getRows()) {
    floors.push_back({row.name, static_cast<int>(row.dup_id), row.first_thru, row.show_award});
  }
  return floors;
}
