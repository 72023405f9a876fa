/*
 * Works out figures about companions from their records, the config tables and the player's items.
 * The functions keep no state of their own, and the highest star and aptitude are read from the
 * tables at each call, so the checks follow when the tables grow.
 */
#include "ui/attendant/AttendantAttrs.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/AttendantAptitudeConfig.h"
#include "config/AttendantStarConfig.h"
#include "config/AttendantSubStarConfig.h"
#include "config/BaseAttendantConfig.h"
#include "config/SystemParamConfig.h"
#include "data/AttrCom.h"
#include "engine/core/Format.h"
#include "rules/CompanionGrowth.h"
#include "rules/FightPower.h"
#include "types/AttrType.h"
#include "types/RowKey.h"
#include "types/Tools.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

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

double getCulBaseAttrValue(const AttendantData& companion, int attribute) {
  return calcAttendantAttr(companion, attribute, Game->playerDB->getCurDHId());
}

double getAptiAttrValueByStar(int tid, int attribute, int star) {
  const auto* row = BaseAttendantConfig.find(tid);
  // The star's value is in ten-thousandths, and the result is rounded up: an attribute of 7 at
  // 12000 gives 8.4 and so 9. An unknown companion gives 0.
  return row ? std::ceil(amountOf(row->apti_attr, attribute) *
                         (static_cast<double>(AttendantStarConfig.value(star)) / 10000))
             : 0;
}

// --- stars ---

int getMaxStar() { return static_cast<int>(AttendantStarConfig.getRows().size()); }

// The highest star is the number of rows, which is right as long as the table has one row per
// star, counted from 1.
bool checkMaxStar(int star) { return getMaxStar() <= star; }

bool checkUpgradeStarChipEnough(const AttendantData& companion) {
  const std::vector<Triple> cost = getAttendantSubStarCost(companion);
  // An empty cost answers no, which also keeps front() away from an empty list.
  return !cost.empty() && Game->checkEnough(cost.front());
}

SubStarDesc getAttendantSubStarDesc(int star, int step, int aptitude) {
  const auto* row = AttendantSubStarConfig.find(rowKey(star, 100, step));
  if (!row || row->add_attr.empty()) return {};
  Triple bonus = row->add_attr.front();
  const double usualAptitude = SystemParamConfig.value(10).toReal();  // for which they are written
  // The bonus grows in proportion to the aptitude and is rounded down: 40 at an aptitude of 108,
  // with 100 as the usual one, gives 43.2 and is shown as "+43".
  bonus.amount = std::floor(bonus.amount * (aptitude / usualAptitude));
  return {engine::formatText("+%s", engine::Value(bonus.amount)), Game->attrCom->getName(bonus)};
}

// --- aptitude ---

int getMaxAptiValue() {
  std::int64_t highest = 0;
  for (const auto& row : AttendantAptitudeConfig.getRows()) {
    // Rows without an upper bound are passed over. If no row has one the result is 0, and
    // checkAptiIsMax() then holds for an aptitude of 0 or more.
    if (row.region.size() > 1) highest = std::max(highest, row.region[1]);
  }
  return static_cast<int>(highest);
}

bool checkAptiIsMax(int aptitude) { return getMaxAptiValue() <= aptitude; }

bool checkAptiRed(const AttendantData& companion) {
  const auto* row = BaseAttendantConfig.find(companion.tid);
  return row && !checkAptiIsMax(companion.apti) &&
         Game->toolDB->getToolNum(static_cast<int>(row->aptitude_id)) > getAptitudeIdNeedNum(companion.apti);
}
