#include "ui/attendant/AttendantAttrs.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/AttendantAptitudeConfig.h"
#include "config/AttendantStarConfig.h"
#include "config/AttendantSubStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/BreachConfig.h"
#include "config/DhConfig.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "engine/core/Format.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

namespace {

/// The tables write in ten-thousandths.
constexpr double kWhole = 10000;

double amountOf(const std::vector<Triple>& triples, int attribute) {
  const auto found = std::ranges::find(triples, attribute, &Triple::id);
  return found == triples.end() ? 0 : found->amount;
}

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
      return parameter(42);
  }
}

/// The aptitude for which the bonuses of stars are written.
double usualAptitude() { return parameter(10); }

double starFactor(int star) {
  const auto* row = AttendantStarConfig.find(star);
  return row ? static_cast<double>(row->value) : 0;
}

double breachFactor(int tid, int breach) {
  const auto* row = BreachConfig.find(getBreachConfigID(tid, breach));
  return row ? static_cast<double>(row->value) : 0;
}

/// What the player's rank adds to companions of a race.
double rankFactor(std::int64_t race) {
  std::int64_t bonus = 0;
  if (const auto* row = DhConfig.find(Game->playerDB->getCurDHId())) {
    for (const auto& [ofRace, value] : row->xunxing_accu) {
      if (ofRace == race) bonus = value;
    }
  }
  return 1 + static_cast<double>(bonus) / kWhole;
}

const AttendantSubStarConfigRow* findSubStar(int star, int step) {
  return AttendantSubStarConfig.find(star * 100 + step);
}

/// What the steps of the star have added up to.
double starBonus(const AttendantData& companion, int attribute, double aptitude) {
  const auto* row = findSubStar(companion.star, companion.sub_star);
  if (!row) return 0;
  const FightAttrs sums{{E_FIGHT_ATTR::HP, row->hp_accu},
                        {E_FIGHT_ATTR::ATK, row->ack_accu},
                        {E_FIGHT_ATTR::DEF, row->p_def_accu},
                        {E_FIGHT_ATTR::MDF, row->m_def_accu}};
  return std::floor(valueOf(sums, attribute) * (aptitude / usualAptitude()));
}

}  // namespace

// --- attributes ---

double getBaseAttr(const AttendantData& companion, int attribute) {
  return valueOf(companion.base_attr, attribute);
}
double getAptiAttr(const AttendantData& companion, int attribute) {
  return valueOf(companion.apti_attr, attribute);
}
double getPelletAttr(const AttendantData& companion, int attribute) {
  return valueOf(companion.pellet_attr, attribute);
}

double getAllAptiValue(const AttendantData& companion) {
  double sum = 0;
  for (const auto& [attribute, value] : companion.apti_attr) sum += value;
  return sum;
}

/// The order of the steps is part of the rule: the server rounds up what they come to.
double getCulBaseAttrValue(const AttendantData& companion, int attribute) {
  const auto* row = BaseAttendantConfig.find(companion.tid);
  if (!row || row->aptitude == 0) return getBaseAttr(companion, attribute);
  const auto own = static_cast<double>(row->aptitude);
  const double aptitude = own + companion.ex_apti;
  const double base = amountOf(row->base_attr, attribute) / own * aptitude;
  const double growth = amountOf(row->apti_attr, attribute) / own * aptitude * growthPerLevel(attribute) /
                        kWhole * (companion.level - 1);
  const double scaled =
      (base + growth) / kWhole * (starFactor(companion.star) + breachFactor(companion.tid, companion.breach));
  return std::ceil(std::ceil(scaled * rankFactor(row->race)) + getPelletAttr(companion, attribute) +
                   getBreachExValue(companion.tid, companion.breach, attribute) +
                   starBonus(companion, attribute, own) * (aptitude / usualAptitude()));
}

double getAptiAttrValueByStar(int tid, int attribute, int star) {
  const auto* row = BaseAttendantConfig.find(tid);
  return row ? std::ceil(amountOf(row->apti_attr, attribute) * (starFactor(star) / kWhole)) : 0;
}

// --- stars ---

int getMaxStar() { return static_cast<int>(AttendantStarConfig.getRows().size()); }

bool checkMaxStar(int star) { return getMaxStar() <= star; }

std::vector<Triple> getAttendantSubStarCost(const AttendantData& companion) {
  constexpr int kLastStep = 10;
  if (companion.sub_star >= kLastStep) {
    const auto* star = AttendantStarConfig.find(companion.star);
    return star ? star->money_cost : std::vector<Triple>();
  }
  const auto* row = BaseAttendantConfig.find(companion.tid);
  if (!row || row->star_cost.empty() || companion.star < 1) return {};
  const std::size_t place = std::min<std::size_t>(companion.star, row->star_cost.size()) - 1;
  return {{E_ROLE_ATTR_TYPE::TOOL, companion.chip_id, static_cast<double>(row->star_cost[place])}};
}

bool checkUpgradeStarChipEnough(const AttendantData& companion) {
  const std::vector<Triple> cost = getAttendantSubStarCost(companion);
  return !cost.empty() && Game->checkEnough(cost.front());
}

SubStarDesc getAttendantSubStarDesc(int star, int step, int aptitude) {
  const auto* row = findSubStar(star, step);
  if (!row || row->add_attr.empty()) return {};
  Triple bonus = row->add_attr.front();
  bonus.amount = std::floor(bonus.amount * (aptitude / usualAptitude()));
  return {engine::formatText("+%s", engine::Value(bonus.amount)), Game->attrCom->getName(bonus)};
}

// --- aptitude ---

int getMaxAptiValue() {
  std::int64_t highest = 0;
  for (const auto& row : AttendantAptitudeConfig.getRows()) {
    if (row.region.size() > 1) highest = std::max(highest, row.region[1]);
  }
  return static_cast<int>(highest);
}

bool checkAptiIsMax(int aptitude) { return getMaxAptiValue() <= aptitude; }

int getAptitudeIdNeedNum(int aptitude) {
  for (const auto& row : AttendantAptitudeConfig.getRows()) {
    if (row.region.size() > 1 && row.region[0] <= aptitude && aptitude < row.region[1]) {
      return static_cast<int>(row.need_num);
    }
  }
  return 0;
}

bool checkAptiRed(const AttendantData& companion) {
  const auto* row = BaseAttendantConfig.find(companion.tid);
  return row && !checkAptiIsMax(companion.apti) &&
         Game->toolDB->getToolNum(static_cast<int>(row->aptitude_id)) > getAptitudeIdNeedNum(companion.apti);
}
