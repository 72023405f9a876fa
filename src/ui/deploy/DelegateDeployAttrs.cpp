/*
 * Gathers all that adds to the strength of the lineup and passes it to `calcLineupPower`.
 * Attributes, power and initiative are each one field of a fresh result, so they follow every edit
 * at once, but each call repeats the whole calculation. Only the last attributes are kept, for
 * telling what has changed.
 */
#include <utility>

#include "GameClass.h"
#include "rules/LineupPower.h"
#include "types/AttrType.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/wards/TavernDB.h"

std::vector<LineupParts::Member> DelegateDeploy::getMembers() const {
  std::vector<LineupParts::Member> members;
  for (const int companion : lineup_->pos) {
    const AttendantPtr record = getAttendantDataById(companion);
    if (!record) continue;
    // The factor of the rules is for the player's own companions; lent ones count with 1.
    const bool isLent = checkDeloyAttIsHelp(companion) != 0;
    members.push_back({record.get(), isLent ? 1 : rules_->getFactor(companion), isLent});
  }
  return members;
}

/// Free positions wear their equipment as well.
LineupPower DelegateDeploy::calcPower() const {
  LineupParts parts{.members = getMembers(),
                    .technologies = Game->ccBuildingCom->getTechLevels(),
                    .combinations = Game->tavernDB->getTakenCombinations()};
  for (const int attribute : {E_FIGHT_ATTR::HP, E_FIGHT_ATTR::ATK, E_FIGHT_ATTR::DEF, E_FIGHT_ATTR::MDF,
                              E_FIGHT_ATTR::UPPER_HAND}) {
    parts.player[attribute] = static_cast<double>(Game->playerDB->getFightAttrByType(attribute));
  }
  for (const std::int64_t id : lineup_->talisman_list) {
    if (id == 0) continue;
    const TalismanData talisman = getTalismanDataById(id);
    parts.talismans.push_back({talisman.tid, talisman.level, talisman.star});
  }
  for (int position = 1; position <= std::ssize(lineup_->pos); ++position) {
    // The same attribute from several positions adds up: 10 and 15 give 25.
    for (const Triple& each : rules_->getEquipment(position)) parts.equipment[each.id] += each.amount;
  }
  // For other kinds the soldiers keep their default.
  if (kind_.hasSoldiers) parts.soldiers = {soldiers_, Game->ccBuildingCom->getSoldierGrade()};
  return calcLineupPower(parts);
}

std::int64_t DelegateDeploy::calcSoldierTotalNeed() const { return calcSoldierNeed(getMembers()); }

FightAttrs DelegateDeploy::getTotalDeployAttrList() const { return calcPower().attributes; }
std::int64_t DelegateDeploy::getDeployPower() const { return calcPower().power; }
std::int64_t DelegateDeploy::getUpperhandValue() const { return calcPower().initiative; }

FightAttrs DelegateDeploy::takeAttrChanges() {
  FightAttrs changes = getTotalDeployAttrList();
  // The new totals are stored before the subtraction below turns `changes` into differences. From
  // 500 to 620 gives 120, and a second call without an edit gives 0. `at` requires that the
  // earlier totals had the same attributes.
  const FightAttrs before = std::exchange(lastAttrs_, changes);
  for (auto& [attribute, value] : changes) value -= before.at(attribute);
  return changes;
}
