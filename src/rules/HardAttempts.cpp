/*
 * Adds five wins to the stage's own limit for a month card.
 */
#include "rules/HardAttempts.h"

#include "config/DungeonConfig.h"

int getHardAttempts(int stage, bool hasMonthCard) {
  constexpr int kForMonthCard = 5;
  return static_cast<int>(DungeonConfig.times_limit(stage)) + (hasMonthCard ? kForMonthCard : 0);
}
