/*
 * Turns waiting time and resources into gold or diamonds by rates from the tables. Rates are kept
 * at 1 or more, so that a missing or tiny entry can't divide by zero or inflate a price.
 */
#include "rules/CityPrices.h"

#include <algorithm>
#include <cmath>

#include "config/CultivatedChestConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SystemParamConfig.h"
#include "rules/Rounding.h"
#include "types/AttrType.h"

namespace {

/// How much of a resource one diamond replaces.
double unitOf(int resource) {
  constexpr int kUnits = 102;
  for (const engine::Value& unit : SystemParamConfig.value(kUnits).items()) {
    if (unit[0].toInt() == resource) return std::max(unit[1].toReal(), 1.0);
  }
  // A resource that isn't listed costs a diamond for each unit.
  return 1;
}

}  // namespace

Triple getPriceOfTime(double seconds) {
  constexpr int kUnit = 103;
  const double perUnit = std::max(SystemParamConfig.value(kUnit).toReal(), 1.0);
  return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND,
          std::ceil(std::max(seconds, 0.0) / perUnit)};
}

std::int64_t getUpgradeResDiamondCost(const std::vector<Triple>& resources) {
  double price = 0;
  // Rounded up for each resource, not for the sum: two that come to 0.5 each cost 2.
  for (const Triple& resource : resources) price += std::ceil(resource.amount / unitOf(resource.id));
  return static_cast<std::int64_t>(price);
}

std::int64_t getChestPrice(int chest, double left) {
  const auto* row = CultivatedChestConfig.find(chest);
  if (!row || row->need_time <= 0) return 0;
  // In proportion to the time left: of 10 gold for 3600 seconds, 900 come to 2.5 before rounding.
  return static_cast<std::int64_t>(
      roundUp(static_cast<double>(row->cost_gold) * left / static_cast<double>(row->need_time)));
}

double getBuildingTime(std::int64_t level, double factor) {
  return roundUp(static_cast<double>(SlgBuildLvConfig.need_time(level)) * factor);
}
