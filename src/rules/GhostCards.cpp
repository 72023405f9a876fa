/*
 * Derives the tower's best training and equipment from the tables, so that both grow with them.
 */
#include "rules/GhostCards.h"

#include "config/AttendantStarConfig.h"
#include "config/EquipmentConfig.h"
#include "config/ExpAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "rules/Refining.h"

GhostTraining ghostTraining() {
  constexpr int kBreach = 144;
  // The number of rows serves as the highest level and star, which holds as long as both count
  // from 1 without gaps.
  return {.level = static_cast<int>(ExpAttendantConfig.getRows().size()),
          .star = static_cast<int>(AttendantStarConfig.getRows().size()),
          .breach = SystemParamConfig.value(kBreach).toInt<int>()};
}

FightAttrs ghostEquipment() {
  FightAttrs sums;
  const auto add = [&sums](const std::vector<Triple>& attributes) {
    // One set is summed for all positions of the lineup at once.
    for (const Triple& each : attributes) sums[each.id] += each.amount * EquipmentConfig.MaxDeployPos;
  };
  for (const auto& [slot, piece] : EquipmentConfig.SuperGodEquip()) {
    add(EquipmentConfig.base_attr(piece.tid));
    add(calcRefinedAttrs(static_cast<int>(piece.tid), static_cast<int>(piece.lv)));
  }
  return sums;
}
