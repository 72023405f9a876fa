/*
 * Finds the draws for a VIP level: the last step reached counts, not their sum.
 */
#include "rules/Lottery.h"

#include "config/LotteryDrawConfig.h"

std::int64_t lotteryDrawsOf(std::int64_t activity, std::int64_t vip) {
  std::int64_t draws = 0;
  for (const auto& [level, each] : LotteryDrawConfig.vip_add_times(activity)) {
    if (level <= vip) draws = each;
  }
  return draws;
}
