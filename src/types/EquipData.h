#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/Triple.h"

/// The slots that equipment is worn in.
namespace E_EQUIP_POS_TYPE {
enum Type {
  Huwan = 1,  // bracers
  YiFu = 2,   // armour
  Kuzi = 3,   // trousers
  Xuezi = 4,  // boots
  Max = 4,
};
}  // namespace E_EQUIP_POS_TYPE

/// A piece of equipment: what the server says of it, and what follows from that and the tables.
struct EquipData {
  std::int64_t id = 0;  // in the bag; 0 for what is worn, and for samples
  int tid = 0;          // a key of `EquipmentConfig`
  int lv = 0;           // how often it was refined

  // --- `EquipDB::fixEquipData` adds these ---
  std::string name = {};
  int color = 0;  // its quality
  int pos = 0;    // an `E_EQUIP_POS_TYPE`
  int step = 0;
  bool precious = false;
  std::vector<Triple> base_attr = {};
  std::int64_t refine_percent = 0;  // by which a level raises them, in ten-thousandths
  std::vector<Triple> refine_attr = {};
  std::vector<Triple> total_attr = {};
  std::int64_t basepower = 0;  // unrefined
  std::int64_t power = 0;

  /// Divine pieces rise from step to step.
  bool isGod() const { return color >= E_COLOR_TYPE::ORANGE; }
  /// 0 for all others.
  int getGodStep() const { return isGod() ? step : 0; }

  /// For its cell.
  Triple toTriple() const { return {.type = E_ROLE_ATTR_TYPE::EQUIP, .id = tid, .level = lv}; }

  bool operator==(const EquipData&) const = default;
};

/// What is worn at one position of a lineup, by slot.
using EquipSet = std::map<int, EquipData>;
/// Null while the slot is empty.
inline const EquipData* pieceIn(const EquipSet& set, int slot) {
  const auto found = set.find(slot);
  return found == set.end() ? nullptr : &found->second;
}
