/*
 * Compares the two axes separately after turning keys into tiles, so the reach is a square, and
 * its edge still counts.
 */
#include "rules/HelpReach.h"

#include <cstdint>
#include <cstdlib>

#include "config/SystemParamConfig.h"
#include "types/SlgType.h"

bool isInHelpReach(int castle, int other) {
  constexpr int kFarthest = 124;
  const std::int64_t farthest = SystemParamConfig.value(kFarthest).toInt();
  const SlgGrid from = convertKeyToGrid(castle);
  const SlgGrid to = convertKeyToGrid(other);
  return std::abs(from.x - to.x) <= farthest && std::abs(from.y - to.y) <= farthest;
}
