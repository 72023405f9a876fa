/*
 * Answers who can join a lineup, which places are open and what bonuses apply, for each kind of
 * battle. LineupRules holds the usual answers from the player's own data, and the derived classes
 * replace those that differ, often by filtering the usual result. rankCompanions() isn't virtual:
 * it calls getCompanions(), isAllowed() and getFactor(), so a new kind of battle changes the
 * ranking through these. The objects keep just their parameters and read the rest from the shared
 * data at each call.
 */
#include "ui/deploy/LineupRules.h"

#include <algorithm>
#include <iterator>

#include "GameClass.h"
#include "config/DailyDungeonConfig.h"
#include "config/GhostDupConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "rules/FightPower.h"
#include "rules/LineupPower.h"
#include "rules/Rounding.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/bow/BowDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipDB.h"
#include "ui/ghostDup/GhostDupDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanDB.h"

namespace {

// The attributes of the pieces are strung together and not summed, so one attribute can occur
// several times.
std::vector<Triple> attributesOf(const EquipSet& pieces) {
  std::vector<Triple> attributes;
  for (const auto& [slot, piece] : pieces)
    std::ranges::copy(piece.total_attr, std::back_inserter(attributes));
  return attributes;
}

}  // namespace

// --- the usual rules ---

std::vector<AttendantPtr> LineupRules::getCompanions() const {
  return Game->attendantDB->getAttendantsList();
}

std::vector<TalismanData> LineupRules::getTalismans() const { return Game->talismanDB->getTailsmanList(); }

std::shared_ptr<DeployList> LineupRules::getLineup() const {
  // The flag tells battle types from troops, so type 2 and troop 2 don't share a key; TroopRules
  // passes true.
  return Game->deployDB->share({false, params_.deploy_type});
}

std::vector<int> LineupRules::rankCompanions() const {
  struct Entry {
    std::int64_t power;
    int companion;
    // Compares by power first and then by id, in the order of the members. Under the descending
    // sort, of two with equal power the higher id comes first.
    auto operator<=>(const Entry&) const = default;
  };
  std::vector<Entry> entries;
  for (const AttendantPtr& companion : getCompanions()) {
    if (!isAllowed(companion->tid)) continue;
    // A copy, since the factor holds for this battle and mustn't change the companion itself.
    FightAttrs attributes = companion->base_attr;
    // Rounded attribute by attribute before the power is calculated, and not once at the end.
    for (auto& [attribute, value] : attributes) value = roundUp(value * getFactor(companion->tid));
    entries.push_back({calcFightPower(attributes), companion->tid});
  }
  std::ranges::sort(entries, std::greater());
  std::vector<int> ranking;
  std::ranges::transform(entries, std::back_inserter(ranking), &Entry::companion);
  return ranking;
}

bool LineupRules::isPositionOpen(int position) const { return Game->deployDB->checkThisPosOpen(position); }

std::string LineupRules::getPositionCondition(int position) const {
  return DeployDB::getSlgPosOpenCondStr(position);
}

bool LineupRules::isSlotOpen(int slot) const { return Game->deployDB->checkThisTalismanPosOpen(slot); }

std::string LineupRules::getSlotCondition(int slot) const {
  return Game->deployDB->getTalismanConditionStr(slot);
}

bool LineupRules::showsSlots() const { return Game->deployDB->checkThisPosOpen(5); }

bool LineupRules::showsHalo() const {
  return Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_TYPE::RACE_HALO);
}

std::vector<Triple> LineupRules::getEquipment(int position) const {
  return attributesOf(Game->equipDB->getDeployEquipListByIdx(position));
}

// --- daily dungeons ---

bool DailyRules::isFavoured(int companion) const {
  return std::ranges::count(DailyDungeonConfig.eff_att(params_.dup_id), companion) > 0;
}

bool DailyRules::isRestricted() const {
  // Both must hold: the first difficulty is open to everybody, and so is a harder one whose limit
  // isn't 1.
  return params_.hard_idx > 1 && DailyDungeonConfig.limit(params_.dup_id) == 1;
}

bool DailyRules::isAllowed(int companion) const { return !isRestricted() || isFavoured(companion); }

std::string DailyRules::getWarning() const { return DailyDungeonConfig.warning(params_.dup_id); }

/// Those who are allowed come first.
std::vector<AttendantPtr> DailyRules::getCompanions() const {
  std::vector<AttendantPtr> companions = LineupRules::getCompanions();
  // Stable, so that each group keeps its order: with B and C allowed, A B C D becomes B C A D.
  std::ranges::stable_partition(companions, [this](const AttendantPtr& it) { return isAllowed(it->tid); });
  return companions;
}

// The dungeon's factor is the same for whoever is asked about, favoured or not.
double DailyRules::getFactor(int /*companion*/) const { return calcDailyFactor(params_.dup_id); }

std::string DailyRules::getBonusBadge(int companion) const {
  if (!isFavoured(companion)) return {};
  return engine::formatText("imgDouble_%d", DailyDungeonConfig.type(params_.dup_id));
}

// --- the ladder ---

double LadderRules::getFactor(int companion) const { return Game->bowDB->getAttendantFac(companion); }

std::string LadderRules::getBonusBadge(int companion) const {
  // A factor of exactly 1 brings no advantage and gets no badge.
  return getFactor(companion) > 1 ? "imgDouble_3" : "";
}

// --- troops on the world map ---

std::vector<DeployList> TroopRules::getOtherTroops() const {
  std::vector<DeployList> troops;
  for (int troop = 1; troop <= Game->slgCom->getMaxTeamNum(); ++troop) {
    // Troops count from 1. The one being edited is left out, or its own members would vanish from
    // the choice.
    if (troop != params_.troop_id) troops.push_back(Game->deployDB->getDeploySLGList(troop));
  }
  return troops;
}

std::vector<AttendantPtr> TroopRules::getCompanions() const {
  std::vector<AttendantPtr> companions = LineupRules::getCompanions();
  for (const DeployList& troop : getOtherTroops()) {
    // Whoever stands in another troop is removed here, so rankCompanions() can't pick them either.
    std::erase_if(companions,
                  [&](const AttendantPtr& it) { return std::ranges::count(troop.pos, it->tid) > 0; });
  }
  return companions;
}

std::vector<TalismanData> TroopRules::getTalismans() const {
  std::vector<TalismanData> talismans = LineupRules::getTalismans();
  for (const DeployList& troop : getOtherTroops()) {
    // Compared by the id of the talisman, as the troops' lists store it.
    std::erase_if(talismans,
                  [&](const TalismanData& it) { return std::ranges::count(troop.talisman_list, it.id) > 0; });
  }
  return talismans;
}

std::shared_ptr<DeployList> TroopRules::getLineup() const {
  return Game->deployDB->share({true, params_.troop_id});
}

// --- the ghost tower ---

std::vector<AttendantPtr> GhostTowerRules::getCompanions() const {
  return Game->ghostDupDB->getAttendantList();
}

std::vector<TalismanData> GhostTowerRules::getTalismans() const {
  return Game->ghostDupDB->getTalismanList();
}

std::shared_ptr<DeployList> GhostTowerRules::getLineup() const {
  // Built anew at each call from the tower's two queues; the other fields keep their defaults.
  auto lineup = std::make_shared<DeployList>();
  lineup->pos = Game->ghostDupDB->getCurDeployAttendantQueue();
  lineup->talisman_list = Game->ghostDupDB->getCurDeployTalismanQueue();
  return lineup;
}

bool GhostTowerRules::isPositionOpen(int position) const {
  // Position 1 is open whatever the configuration says. With a number of 3, positions 2 and 3 are
  // open as well and 4 is closed.
  return position <= 1 || position <= GhostDupConfig.bat_att_num(params_.ghost_dup_id);
}

std::string GhostTowerRules::getPositionCondition(int position) const {
  return stringCfgCom.contentfmt("deploy_slot_floor", GhostDupDB::getDeployAttendantOpenId(position));
}

bool GhostTowerRules::isSlotOpen(int slot) const {
  // Slots open from their floor onwards: one that opens on floor 10 is closed on 9 and open on 10.
  return params_.ghost_dup_id >= GhostDupDB::getDeployTalismanOpenId(slot);
}

std::string GhostTowerRules::getSlotCondition(int slot) const {
  return stringCfgCom.contentfmt("deploy_slot_floor", GhostDupDB::getDeployTalismanOpenId(slot));
}

bool GhostTowerRules::showsHalo() const {
  const auto floor = GhostDupDB::getDeployHaloOpenId();
  // Without a floor for it, the resonance stays hidden.
  return floor && *floor <= params_.ghost_dup_id;
}

/// Everybody wears the best that there is.
std::vector<Triple> GhostTowerRules::getEquipment(int /*position*/) const {
  // The position makes no difference, so the same set counts for each one.
  return attributesOf(EquipDB::getSuperGodEquip());
}

bool GhostTowerRules::canSkip() const { return Game->ghostDupDB->checkThisDupCanShip(params_.ghost_dup_id); }
