/*
 * Reads from the tables what a companion's next steps cost, what its past ones give back and where
 * its level stops. The functions leave the companion as it is and compute from its present star,
 * breach, level and spirit. Missing rows mostly come out as 0 or an empty list, which callers have
 * to tell from a real price.
 */
#include "rules/CompanionGrowth.h"

#include <algorithm>
#include <cmath>

#include "config/AttendantAptitudeConfig.h"
#include "config/AttendantStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/SystemParamConfig.h"
#include "types/AttrType.h"
#include "types/Tools.h"

namespace {

/// What the card of a companion is worth; 0 for all other items.
std::int64_t soulsOf(int item) {
  constexpr int kTemplates = 10000;
  // Other items can have the same remainder as a companion's template, so the row's own card has
  // to match the full item as well.
  const auto* row = BaseAttendantConfig.find(item % kTemplates);
  const bool isCard = row && row->card_param.size() > 1 && row->card_param[0] == item;
  return isCard ? row->card_param[1] : 0;
}

}  // namespace

std::vector<Triple> getAttendantSubStarCost(const AttendantData& companion) {
  constexpr int kLastStep = 10;
  // Ten steps fill a star; after them the price is that of the star itself.
  if (companion.sub_star >= kLastStep) {
    const auto* star = AttendantStarConfig.find(companion.star);
    return star ? star->money_cost : std::vector<Triple>();
  }
  const auto* row = BaseAttendantConfig.find(companion.tid);
  if (!row || row->star_cost.empty() || companion.star < 1) return {};
  // Stars count from 1 and the list from 0. Stars beyond its end pay the last price: with five
  // entries, star 7 takes the one at index 4.
  const std::size_t place = std::min<std::size_t>(companion.star, row->star_cost.size()) - 1;
  return {tools(row->chip_id, row->star_cost[place])};
}

int getAptitudeIdNeedNum(int aptitude) {
  for (const auto& row : AttendantAptitudeConfig.getRows()) {
    // The upper end is exclusive, so a value where two ranges meet belongs to the second.
    if (row.region.size() > 1 && row.region[0] <= aptitude && aptitude < row.region[1]) {
      return static_cast<int>(row.need_num);
    }
  }
  return 0;
}

RebirthGains getRebirthGains(const AttendantData& companion) {
  RebirthGains gains;
  // Row n holds the cost of going from breach n to the next. A companion at breach 3 has paid rows
  // 0, 1 and 2; row 3 is still ahead and must not be given back.
  for (int breach = 0; breach < companion.breach; ++breach) {
    const auto* step = BreachConfig.findStep(companion.tid, breach);
    if (!step) continue;
    for (const Triple& cost : step->consume) {
      const auto amount = static_cast<std::int64_t>(cost.amount);
      if (cost.type == E_ROLE_ATTR_TYPE::ASSETS && cost.id == E_CURRENCY_ATTR::SILVER) gains.silver += amount;
      if (cost.type == E_ROLE_ATTR_TYPE::TOOL) gains.souls += soulsOf(cost.id) * amount;
    }
  }
  return gains;
}

std::int64_t getRebirthPrice(int level) {
  constexpr int kFreeLevels = 20;
  // Level 25 costs 10; up to level 20 it is free.
  return 2 * std::max(level - kFreeLevels, 0);
}

int getCompanionLimit(int trainingGround) {
  constexpr int kLimits = 109;
  const engine::Value& limits = SystemParamConfig.value(kLimits);
  const bool isKnown = trainingGround >= 1 && trainingGround <= static_cast<int>(limits.size());
  return isKnown ? limits[static_cast<std::size_t>(trainingGround) - 1].toInt<int>() : 0;
}

int getLevelLimit(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  return row ? static_cast<int>(row->att_lv) : 0;
}

int getLevelCap(const AttendantData& companion, int limitOfAll) {
  const int breakthrough = getLevelLimit(companion.tid, companion.breach);
  // A 0 means that no breakthrough is ahead, not that the level is capped at 0.
  return breakthrough > 0 ? std::min(breakthrough, limitOfAll) : limitOfAll;
}

Spirit spiritOf(const AttendantData& companion, double now) {
  constexpr int kRecovery = 99;
  const engine::Value& rule = SystemParamConfig.value(kRecovery);
  const int most = rule[0].toInt<int>();
  const double pause = rule[1].toReal();
  // Full spirit has no countdown, and a pause of 0 would divide by zero below.
  if (companion.spirit >= most || pause <= 0) return {companion.spirit};
  const double since = std::max(now - companion.spirit_last_recover, 0.0);
  const double gained = std::floor(since / pause);
  // Compared while still a double, so that a very long absence never reaches the cast to int.
  if (companion.spirit + gained >= most) return {most};
  // With a pause of 300 and 700 seconds gone, two points are gained and the third is due in 3 *
  // 300 - 700 = 200.
  return {companion.spirit + static_cast<int>(gained), (gained + 1) * pause - since};
}
