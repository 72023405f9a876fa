/*
 * Returns the first configured second later than now, so the list has to ascend; contested caves
 * skip it and wait until a minute past midnight.
 */
#include "rules/CaveYields.h"

#include "config/SystemParamConfig.h"

double nextCaveYield(double secondOfDay, bool isContested) {
  constexpr int kHours = 165;
  constexpr double kDay = 24 * 3600;
  constexpr double kAfterMidnight = 60;
  if (secondOfDay < kAfterMidnight) return kAfterMidnight;
  if (!isContested) {
    for (const engine::Value& hour : SystemParamConfig.value(kHours).items()) {
      if (secondOfDay < hour.toReal()) return hour.toReal();
    }
  }
  return kDay + kAfterMidnight;
}
