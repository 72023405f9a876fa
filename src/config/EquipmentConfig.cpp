/*
 * Derives the level cap of equipment from the blacksmith's building levels, and finds orange
 * pieces by step and slot. The best pieces take their level from MaxLv, so they depend on the
 * building table too.
 */
#include "config/EquipmentConfig.h"

#include "config/SlgBuildLvConfig.h"
#include "data/tables/Index.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"

namespace {

std::int64_t findMaxLevel() {
  std::int64_t highest = 1;
  // A smith's key is its type × 100 + level, which leaves room for levels 1 to 99. The first level
  // without a row ends the search.
  for (int level = 1; level < 100; ++level) {
    const std::int64_t smith = E_BUILDING_TYPE::TIEJIANGPU * 100 + level;
    if (!SlgBuildLvConfig.find(smith)) break;
    const auto& limits = SlgBuildLvConfig.limit_param(smith, E_BUILDING_LIMIT_TYPE::EQUIPLV);
    // The last level that has a limit decides, not the largest value; a level without one keeps
    // the value before.
    if (!limits.empty()) highest = static_cast<std::int64_t>(limits.front().amount);
  }
  return highest;
}

}  // namespace

std::int64_t EquipmentConfigTable::MaxLv() const {
  static const Derived<std::int64_t> level(findMaxLevel);
  return *level;
}

std::int64_t EquipmentConfigTable::GodEquipTid(int step, int slot) const {
  using Place = std::pair<std::int64_t, std::int64_t>;
  static const Index<Place, std::int64_t> pieces([] {
    std::map<Place, std::int64_t> tids;
    for (const Row& row : EquipmentConfig.getRows()) {
      // Colours above orange count too, and a later row with the same step and slot replaces the
      // earlier one.
      if (row.color >= E_COLOR_TYPE::ORANGE) tids[{row.step, row.pos}] = row.tid;
    }
    return tids;
  });
  return pieces[{step, slot}];
}

const std::map<std::int64_t, GodEquip>& EquipmentConfigTable::SuperGodEquip() const {
  static const Derived<std::map<std::int64_t, GodEquip>> best([] {
    std::map<std::int64_t, GodEquip> slots;
    for (const Row& row : EquipmentConfig.getRows()) {
      // Here the colour must be exactly orange. The id stays 0, as nobody owns the piece.
      if (row.color == E_COLOR_TYPE::ORANGE && row.step == MaxStep)
        slots[row.pos] = {.tid = row.tid, .lv = EquipmentConfig.MaxLv()};
    }
    return slots;
  });
  return *best;
}
