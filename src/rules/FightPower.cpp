/*
 * Computes attributes from the tables and condenses them into one number, the fight power. For a
 * companion, calcAttendantAttr scales base and growth by aptitude, star, breach and rank, then
 * adds pellets, talents and star steps; calcTalismanPower sums its lists and passes them to
 * calcFightPower. Factors in the tables are ten-thousandths, and the places where values are
 * rounded affect the result.
 */
#include "rules/FightPower.h"

#include <algorithm>
#include <cmath>

#include "config/AttendantStarConfig.h"
#include "config/AttendantSubStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/DhConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TalismanAttrConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "types/AttendantData.h"
#include "types/AttrType.h"
#include "types/RowKey.h"

namespace {

/// The tables write in ten-thousandths.
constexpr double kWhole = 10000;

double parameter(int key) { return SystemParamConfig.value(key).toReal(); }

double growthPerLevel(int attribute) {
  switch (attribute) {
    case E_FIGHT_ATTR::HP:
      return parameter(45);
    case E_FIGHT_ATTR::DEF:
      return parameter(43);
    case E_FIGHT_ATTR::MDF:
      return parameter(44);
    default:
      // Attack ends up here, along with whatever has no case of its own.
      return parameter(42);
  }
}

double starFactor(int star) {
  const auto* row = AttendantStarConfig.find(star);
  // Without a row the star contributes nothing; should the breach row be missing too, base and
  // growth are multiplied by 0.
  return row ? static_cast<double>(row->value) : 0;
}

double breachFactor(int tid, int breach) {
  const auto* row = BreachConfig.findStep(tid, breach);
  return row ? static_cast<double>(row->value) : 0;
}

/// What the master's rank adds to companions of a race.
double rankFactor(std::int64_t race, std::int64_t rank) {
  std::int64_t bonus = 0;
  if (const auto* row = DhConfig.find(rank)) {
    for (const auto& [ofRace, value] : row->xunxing_accu) {
      if (ofRace == race) bonus = value;
    }
  }
  // A bonus of 500 makes 1.05; a race that isn't listed keeps 1.
  return 1 + static_cast<double>(bonus) / kWhole;
}

/// What the steps of the star have added up to. They are written for a usual aptitude.
double starBonus(const AttendantData& companion, int attribute, double own, double aptitude) {
  const auto* row = AttendantSubStarConfig.find(rowKey(companion.star, 100, companion.sub_star));
  if (!row) return 0;
  const FightAttrs sums{{E_FIGHT_ATTR::HP, row->hp_accu},
                        {E_FIGHT_ATTR::ATK, row->ack_accu},
                        {E_FIGHT_ATTR::DEF, row->p_def_accu},
                        {E_FIGHT_ATTR::MDF, row->m_def_accu}};
  const double usual = parameter(10);
  // Rounded down between the two factors, so they can't be merged. A sum of 101 with own 12, usual
  // 10 and aptitude 15 gives floor(121.2) = 121, then 181.5.
  return std::floor(valueOf(sums, attribute) * (own / usual)) * (aptitude / usual);
}

}  // namespace

double amountOf(const std::vector<Triple>& triples, int attribute) {
  const auto found = std::ranges::find(triples, attribute, &Triple::id);
  return found == triples.end() ? 0 : found->amount;
}

std::int64_t calcFightPower(const FightAttrs& attributes) {
  const auto weighed = [&](int attribute, int weight) {
    return valueOf(attributes, attribute) * parameter(weight);
  };
  const double power = weighed(E_FIGHT_ATTR::ATK, 5) + weighed(E_FIGHT_ATTR::DEF, 6) +
                       weighed(E_FIGHT_ATTR::MDF, 6) + weighed(E_FIGHT_ATTR::HP, 7);
  // Up to 2^53 a double holds every whole number exactly; the clamp also keeps the cast within
  // range.
  constexpr double kMost = 1LL << 53;
  return static_cast<std::int64_t>(std::clamp(std::ceil(power / kWhole), -kMost, kMost));
}

std::int64_t calcTalismanPower(int tid, int star, int level) {
  FightAttrs attributes;
  const auto add = [&attributes](const std::vector<Triple>& list) {
    // Adds to what is there, so that an attribute in both the level's and the star's list counts
    // twice over.
    for (const Triple& attribute : list) attributes[attribute.id] += attribute.amount;
  };
  if (const auto* row = TalismanAttrConfig.find(rowKey(tid, 1000, level))) add(row->attr_list);
  add(TalismanExAttrConfig.ex_attr(rowKey(tid, 1000, star)));
  return calcFightPower(attributes);
}

/// The order of the steps is part of the rule, since what they come to is rounded up.
double calcAttendantAttr(const AttendantData& companion, int attribute, std::int64_t rank) {
  const auto* row = BaseAttendantConfig.find(companion.tid);
  // An aptitude of 0 would divide by zero below, so the companion's stored attribute is returned
  // without any of the factors.
  if (!row || row->aptitude == 0) return valueOf(companion.base_attr, attribute);
  const auto own = static_cast<double>(row->aptitude);
  const double aptitude = own + companion.ex_apti;
  // The tables hold for the companion's own aptitude and are scaled to the raised one: 200 at
  // aptitude 10 becomes 240 with two extra points.
  const double base = amountOf(row->base_attr, attribute) / own * aptitude;
  // Level 1 has no growth yet.
  const double growth = amountOf(row->apti_attr, attribute) / own * aptitude * growthPerLevel(attribute) /
                        kWhole * (companion.level - 1);
  // The factors of star and breach are added, not multiplied: 10000 and 2000 make 1.2.
  const double scaled =
      (base + growth) / kWhole * (starFactor(companion.star) + breachFactor(companion.tid, companion.breach));
  // The inner rounding makes the scaled part whole before the flat ones join it; the outer one
  // takes care of their fractions. Pellets, talents and star steps are outside the rank's factor.
  return std::ceil(std::ceil(scaled * rankFactor(row->race, rank)) +
                   valueOf(companion.pellet_attr, attribute) +
                   getBreachExValue(companion.tid, companion.breach, attribute) +
                   starBonus(companion, attribute, own, aptitude));
}

double getBreachExValue(int tid, int breach, int attribute) {
  double sum = 0;
  // Begins at 1, so talents in row 0 don't count, and includes the present breach.
  for (int step = 1; step <= breach; ++step) {
    const auto* row = BreachConfig.findStep(tid, step);
    if (!row) continue;
    for (const Triple& talent : row->ex_value) {
      if (talent.id == attribute) sum += talent.amount;
    }
  }
  return sum;
}
