#include "config/EquipmentConfig.h"

#include "config/SlgBuildLvConfig.h"
#include "data/tables/Derived.h"
#include "types/AttrType.h"
#include "types/HallBuildingType.h"

namespace {

constexpr int kBestColor = 5;

std::int64_t findMaxLevel() {
  std::int64_t highest = 1;
  for (int level = 1; level < 100; ++level) {
    const std::int64_t smith = E_BUILDING_TYPE::TIEJIANGPU * 100 + level;
    if (!SlgBuildLvConfig.find(smith)) break;
    const auto& limits = SlgBuildLvConfig.limit_param(smith, E_BUILDING_LIMIT_TYPE::EQUIPLV);
    if (!limits.empty()) highest = static_cast<std::int64_t>(limits.front().amount);
  }
  return highest;
}

}  // namespace

std::int64_t EquipmentConfigTable::MaxLv() const {
  static const Derived<std::int64_t> level(findMaxLevel);
  return *level;
}

const std::map<std::int64_t, GodEquip>& EquipmentConfigTable::SuperGodEquip() const {
  static const Derived<std::map<std::int64_t, GodEquip>> best([] {
    std::map<std::int64_t, GodEquip> slots;
    for (const Row& row : EquipmentConfig.getRows()) {
      if (row.color == kBestColor && row.step == MaxStep)
        slots[row.pos] = {.tid = row.tid, .lv = EquipmentConfig.MaxLv()};
    }
    return slots;
  });
  return *best;
}
