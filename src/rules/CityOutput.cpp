/*
 * Works out a home city's state from an amount and the time it was noted, so nothing has to be
 * updated as time passes. Prosperity tells when the castle rises from its ruins, and
 * calcCityOutput asks it for that to tell full production from halved. Limits and rates come from
 * the tables by building level.
 */
#include "rules/CityOutput.h"

#include <algorithm>
#include <cmath>

#include "config/SlgBuildLvConfig.h"
#include "config/SystemParamConfig.h"
#include "config/VipConfig.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/HallBuildingType.h"

namespace {

constexpr double kMinute = 60;
constexpr double kHour = 3600;

double limitOf(std::int64_t level, int kind) {
  const auto& limits = SlgBuildLvConfig.limit_param(level, kind);
  return limits.empty() ? 0 : limits.front().amount;
}

}  // namespace

std::int64_t Prosperity::getCurrent(double now) const {
  // Just whole minutes count, and a clock that is behind the noted time gives nothing back.
  const auto regained = static_cast<std::int64_t>(std::max(now - since, 0.0) / kMinute);
  return total - std::max<std::int64_t>(lost - regained, 0);
}

double Prosperity::getRuinsEnd() const {
  if (total <= 0 || lost <= 0) return 0;
  const std::int64_t share = SystemParamConfig.value(119).toInt();
  // With a total of 1000 and a share of 20 this is 79999 / 100 = 799: 200 points left are ruins
  // already, 201 aren't.
  const std::int64_t bearable = (total * (100 - share) - 1) / 100;  // the most that can be missing
  return lost > bearable ? since + static_cast<double>(lost - bearable) * kMinute : 0;
}

bool isProducing(int buildingType) {
  using namespace E_BUILDING_TYPE;
  return buildingType == SPRING || buildingType == TREE || buildingType == GRASS || buildingType == ZIJING;
}

CityOutput calcCityOutput(std::int64_t level, const CityStore& store, double factor, const Prosperity& castle,
                          double now) {
  const auto most = static_cast<std::int64_t>(limitOf(level, E_BUILDING_LIMIT_TYPE::MAX_NUM));
  if (store.since <= 0) return {0, most};
  const double passed = std::max(now - store.since, 0.0);
  // An end of 0, for no ruins, turns negative here and is clamped to no time at all.
  const double inRuins = std::clamp(castle.getRuinsEnd() - store.since, 0.0, passed);
  // Three hours, two of them in ruins, count as two.
  const double hours = (passed - inRuins / 2) / kHour;
  const double made = limitOf(level, E_BUILDING_LIMIT_TYPE::OUTPUT) * factor * hours;
  return {std::min(store.amount + static_cast<std::int64_t>(std::floor(made)), most), most};
}

std::int64_t getHiddenStock(std::int64_t amount, std::int64_t vip) {
  constexpr int kHidden = 9;
  return amount * (100 + VipConfig.findPrvgeCount(vip, E_VIP_PRVGE_TYPE::SLG_PRV, kHidden)) / 100;
}
