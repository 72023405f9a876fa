/*
 * Multiplies a percentage by the steps of closeness begun: with steps of 10, 11 counts as two.
 */
#include "rules/Friendship.h"

#include "config/SystemParamConfig.h"

std::int64_t getAddIntimateFac(std::int64_t intimate) {
  const engine::Value& factor = SystemParamConfig.value(51);
  const std::int64_t step = factor[1].toInt(1);
  return factor[0].toInt() * ((intimate + step - 1) / step);
}
