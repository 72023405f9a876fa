/*
 * Adds a companion's soldiers from levels and from its breach step.
 */
#include "rules/Soldiers.h"

#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"

std::int64_t calcSoldierMax(int tid, int level, int breach) {
  const auto* row = BaseAttendantConfig.find(tid);
  const auto* step = BreachConfig.findStep(tid, breach);
  const std::int64_t perLevel = row ? row->soldier_param : 0;  // in hundredths
  // Level 1 adds nothing; 150 at level 4 is 4.5, rounded up to 5.
  return (perLevel * (level - 1) + 99) / 100 + (step ? step->soldier_param : 0);
}
