#include <cmath>

#include "GameClass.h"
#include "config/BattleRestrainConfig.h"
#include "config/FightPower.h"
#include "config/SlgSoldierConfig.h"
#include "types/AttrType.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanDB.h"
#include "util/common_util/Numbers.h"

namespace {

constexpr double kWhole = 10000;  // percentages are ten-thousandths

double valueOf(const AttendantData& companion, int attribute) {
  const auto found = companion.base_attr.find(attribute);
  return found == companion.base_attr.end() ? 0 : found->second;
}

double sumOf(const std::vector<Triple>& triples, int attribute) {
  double sum = 0;
  for (const Triple& triple : triples) {
    if (triple.id == attribute) sum += triple.amount;
  }
  return sum;
}

}  // namespace

// --- what each part of the lineup gives ---

double DelegateDeploy::getAttendantAttr(int attribute) const {
  double sum = 0;
  for (const int companion : lineup_->pos) {
    const AttendantPtr record = getAttendantDataById(companion);
    if (!record) continue;
    const bool isLent = checkDeloyAttIsHelp(companion) != 0;
    sum += valueOf(*record, attribute) * (isLent ? 1 : rules_->getFactor(companion));
  }
  return sum;
}

std::vector<TalismanData> DelegateDeploy::getChosenTalismans() const {
  std::vector<TalismanData> chosen;
  for (const std::int64_t talisman : lineup_->talisman_list) {
    if (talisman != 0) chosen.push_back(getTalismanDataById(talisman));
  }
  return chosen;
}

DelegateDeploy::Share DelegateDeploy::getTalismanAttr(int attribute) const {
  Share share;
  for (const TalismanData& it : getChosenTalismans()) {
    share.flat += sumOf(TalismanDB::getBaseAttrListByLevel(it.tid, it.level), attribute) +
                  sumOf(TalismanDB::getExAttrList(it.tid, it.star), attribute);
    share.percent += sumOf(TalismanDB::getTalismanTotalAttrFacList(it.tid, it.star), attribute);
  }
  return share;
}

double DelegateDeploy::getHaloAttr(int attribute) const {
  const RaceCounts counts = getHaloList();
  double percent = 0;
  for (std::size_t race = 1; race < counts.size(); ++race) {
    if (counts[race] < 3) continue;
    for (const Triple& triple :
         BattleRestrainConfig.attr_percent(static_cast<int>(race) * 10 + counts[race])) {
      if (triple.type == E_ROLE_ATTR_TYPE::FIGHT && triple.id == attribute) percent += triple.amount;
    }
  }
  return percent;
}

/// Free positions wear theirs as well.
double DelegateDeploy::getEquipAttr(int attribute) const {
  double sum = 0;
  for (int position = 1; position <= std::ssize(lineup_->pos); ++position) {
    sum += sumOf(rules_->getEquipment(position), attribute);
  }
  return sum;
}

double DelegateDeploy::getSoldierAttr(int attribute) const {
  double perTenThousand = 0;
  for (const Triple& triple : SlgSoldierConfig.add_attr(Game->ccBuildingCom->getSoldierGrade())) {
    if (triple.id == attribute) perTenThousand = triple.amount;
  }
  return perTenThousand * static_cast<double>(soldiers_) / kWhole;
}

// --- all together ---

FightAttrs DelegateDeploy::getTotalDeployAttrList() const {
  const std::int64_t need = calcSoldierTotalNeed();
  double strength = 1;  // those who lack soldiers fight with less
  if (kind_.hasSoldiers) strength = need > 0 ? static_cast<double>(soldiers_) / static_cast<double>(need) : 0;

  FightAttrs total;
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF}) {
    const Share talismans = getTalismanAttr(attribute);
    const double flat = static_cast<double>(Game->playerDB->getFightAttrByType(attribute)) +
                        getAttendantAttr(attribute) + talismans.flat +
                        (kind_.hasSoldiers ? getSoldierAttr(attribute) : 0);
    const double raised = flat * (kWhole + talismans.percent + getHaloAttr(attribute)) / kWhole;
    total[attribute] = common_util::toCeil((raised + getEquipAttr(attribute)) * strength);
  }
  return total;
}

std::int64_t DelegateDeploy::getDeployPower() const { return calcFightPower(getTotalDeployAttrList()); }

std::int64_t DelegateDeploy::getUpperhandValue() const {
  constexpr int kInitiative = E_FIGHT_ATTR::UPPER_HAND;
  const auto isFight = [](const Triple& it) {
    return it.type == E_ROLE_ATTR_TYPE::FIGHT && it.id == kInitiative;
  };
  auto base = static_cast<double>(Game->playerDB->getFightAttrByType(kInitiative));
  double percent = 0;
  for (const TalismanData& talisman : getChosenTalismans()) {
    for (const Triple& it : TalismanDB::getExAttrList(talisman.tid, talisman.star)) {
      if (isFight(it)) base += it.amount;
    }
    for (const Triple& it : TalismanDB::getTalismanTotalAttrFacList(talisman.tid, talisman.star)) {
      if (isFight(it)) percent += it.amount;
    }
  }
  return static_cast<std::int64_t>(common_util::toCeil(base * (kWhole + percent) / kWhole));
}

FightAttrs DelegateDeploy::takeAttrChanges() {
  FightAttrs changes = getTotalDeployAttrList();
  const FightAttrs before = std::exchange(lastAttrs_, changes);
  for (auto& [attribute, value] : changes) value -= before.at(attribute);
  return changes;
}
