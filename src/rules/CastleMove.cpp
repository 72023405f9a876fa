/*
 * Prices a castle's move: in the move item if any is held, otherwise in currency from the system
 * parameters.
 */
#include "rules/CastleMove.h"

#include "config/SystemParamConfig.h"
#include "types/Tools.h"

Triple priceOfCastleMove(std::int64_t items) {
  constexpr int kPrice = 114;
  if (items > 0) return tools(kCastleMoveItem);
  return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
          SystemParamConfig.value(kPrice).toReal()};
}
