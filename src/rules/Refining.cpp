/*
 * Reckons what refining adds to equipment and what divine upgrades cost.
 */
#include "rules/Refining.h"

#include <algorithm>

#include "config/EquipmentConfig.h"
#include "rules/Rounding.h"

std::vector<Triple> calcRefinedAttrs(int tid, int level) {
  const auto* row = EquipmentConfig.find(tid);
  if (!row) return {};
  std::vector<Triple> added = row->base_attr;
  for (Triple& attribute : added) {
    const auto base = static_cast<std::int64_t>(attribute.amount);
    // Only the gain is kept, not the base: 1000 at 200 a level gives 60 at level 3.
    attribute.amount = static_cast<double>(scaleUp(base, row->per_attr * level));
  }
  return added;
}

std::int64_t calcGodUpgradeCost(int from, int to, int slot) {
  const auto worth = [slot](int step) {
    const std::int64_t tid = EquipmentConfig.GodEquipTid(step, slot);
    return tid > 0 ? EquipmentConfig.god_value(tid) : 0;
  };
  // Each worth counts from nothing, so the difference is the cost; a step without a piece is worth
  // 0.
  return worth(std::min(to, int{EquipmentConfigTable::MaxStep})) - worth(from);
}
