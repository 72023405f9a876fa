/*
 * Sums up the effects of technologies, each found by the row id that getTechLvid makes of a
 * technology and its level.
 */
#include "rules/Technologies.h"

#include "config/SlgTechLvConfig.h"
#include "types/HallBuildingType.h"

FightAttrs strengthOfTechnologies(const std::map<int, int>& levels) {
  FightAttrs sums;
  for (const auto& [technology, level] : levels) {
    for (const Triple& effect : SlgTechLvConfig.add_attr_per(getTechLvid(technology, level))) {
      // Several technologies can raise the same attribute; their amounts add up.
      sums[effect.id] += effect.amount;
    }
  }
  return sums;
}

double developmentBy(const std::map<int, int>& levels, int kind, int resource) {
  double sum = 0;
  for (const auto& [technology, level] : levels) {
    for (const Triple& effect : SlgTechLvConfig.dev_attr(getTechLvid(technology, level))) {
      // Both must match, so with the default resource only effects with id 0 count.
      if (effect.type == kind && effect.id == resource) sum += effect.amount;
    }
  }
  return sum;
}
