/*
 * Keeps the player's teams by number, the set of unlocked ones and the set of those marked for a
 * free place. Server lists enter through `fillTeams`, which replaces everything, or `updateTeams`,
 * which replaces single teams and passes their lineups on to `deployDB`. The marks are computed
 * from the lineups there, not from `teams_`, so they have to be renewed after lineups, owned
 * companions or talismans, or unlocked teams change. `updateTeamTimes` moves the progress on
 * between the server's messages.
 */
#include "ui/slg/SlgTeams.h"

#include <algorithm>
#include <array>
#include <utility>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/deploy/DeployDB.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

namespace {

/// The lineup screens know a team's lineup from here on.
void storeLineup(const Value& team) {
  // Companions are packed in the order of the list, without gaps for empty positions.
  std::vector<int> companions;
  for (const Value& member : team["att_queue"].items()) companions.push_back(member["att_id"].toInt<int>());
  std::vector<std::int64_t> talismans(3);
  for (const Value& talisman : team["tal_info"].items()) {
    // The kind decides the slot: kind 2 goes to index 1, whatever its order in the list. A slot
    // without a talisman stays 0, and a kind outside 1 to 3 is left out.
    const std::int64_t kind = BaseTalismanConfig.pos(talisman["tid"].toInt());
    if (kind >= 1 && kind <= 3) talismans[static_cast<std::size_t>(kind - 1)] = talisman["id"].toInt();
  }
  Game->deployDB->replace({true, team["id"].toInt<int>()}, companions, talismans);
}

/// Who stands in no team: companions, and talismans by their kind.
struct Free {
  std::int64_t companions = 0;
  std::array<std::int64_t, 3> talismans{};
};

int countOpenTalismanSlots() {
  // Counting ends at the first closed slot, so the result also bounds the indices: 2 means that
  // slots 0 and 1 are used.
  int open = 0;
  while (open < 3 && Game->deployDB->checkThisTalismanPosOpen(open + 1)) ++open;
  return open;
}

}  // namespace

// --- which are unlocked ---

void SlgTeams::initMaxOpenTeam() {
  // Team 1 needs no system. Starting from a fresh set also drops teams that were open before.
  open_ = {1};
  for (const auto& [system, team] : SYS_TO_TEAM_DEPLOY_CNT) {
    if (Game->gameSystemCom->checkSystemOpenBySysId(system)) open_.insert(team);
  }
  updateDeployRedStatus();
}

void SlgTeams::onSystemOpen(int system) {
  const auto found = SYS_TO_TEAM_DEPLOY_CNT.find(system);
  if (found == SYS_TO_TEAM_DEPLOY_CNT.end()) return;
  open_.insert(found->second);
  Game->notify(GlobalEvent::SLG_OPEN_NEW_TEAM);
  updateDeployRedStatus();
}

// --- where they are ---

const SlgTeam& SlgTeams::getTeamInfo(int team) const {
  // One shared empty team answers for unknown numbers, so callers get a valid reference and see
  // the state `Invalid`.
  static const SlgTeam none;
  const auto found = teams_.find(team);
  return found == teams_.end() ? none : found->second;
}

const SlgTeam* SlgTeams::getTeamInfoByState(int state) const {
  // The map is sorted by number, so among several teams in this state the lowest number is found.
  const auto found =
      std::ranges::find_if(teams_, [state](const auto& entry) { return entry.second.state == state; });
  return found == teams_.end() ? nullptr : &found->second;
}

int SlgTeams::getMyDefTeamAttInfo() const {
  const std::vector<int>& members = getDefTeamInfo().att_queue;
  return members.empty() ? 0 : members.front();
}

bool SlgTeams::checkTeamIsDeployed(int team) const {
  // Two sources must agree: the server has told of the team, and its stored lineup has somebody in
  // the first position.
  return getTeamInfo(team).state != SLG_TEAM_STATE::Invalid &&
         Game->deployDB->getDeploySLGList(team).pos.front() != 0;
}

int SlgTeams::checkPosIsMyAck(int pos) const {
  const auto found = std::ranges::find_if(
      teams_, [pos](const auto& entry) { return pos != 0 && entry.second.getTeamAckPos() == pos; });
  return found == teams_.end() ? 0 : found->first;
}

int SlgTeams::checkPosIsMyCollect(int pos) const {
  const auto found = std::ranges::find_if(
      teams_, [pos](const auto& entry) { return pos != 0 && entry.second.getTeamCollectPos() == pos; });
  return found == teams_.end() ? 0 : found->first;
}

bool SlgTeams::checkAttendentInTeam(int companion) const {
  return std::ranges::any_of(
      teams_, [companion](const auto& entry) { return entry.second.checkAttendentInTeam(companion); });
}

bool SlgTeams::checkHasTeamOutSide() const {
  return getTeamInfoByState(SLG_TEAM_STATE::Atk) || getTeamInfoByState(SLG_TEAM_STATE::Gatter);
}

std::int64_t SlgTeams::getMaxIdleTeamPower() const {
  std::int64_t most = 0;
  for (const auto& [id, team] : teams_) {
    if (team.state == SLG_TEAM_STATE::Idle) most = std::max(most, team.power);
  }
  return most;
}

void SlgTeams::setTeamSoldierNum(int team, std::int64_t soldiers) {
  // A number that isn't known yet is ignored, while `teams_[team]` would create an empty team.
  const auto found = teams_.find(team);
  if (found != teams_.end()) found->second.soldier_num = soldiers;
}

void SlgTeams::fillTeams(const Value& list) {
  teams_.clear();
  for (const Value& record : list.items()) {
    const int id = record["id"].toInt<int>();
    if (id >= 1 && id <= getMaxTeamNum()) teams_[id] = readSlgTeam(record);
  }
  for (int id = 1; id <= getMaxTeamNum(); ++id) {
    // A record with nothing but the number goes through the same reader, so a missing team gets a
    // name too.
    if (!teams_.contains(id)) teams_[id] = readSlgTeam(Value::record({{"id", id}}));
  }
}

void SlgTeams::updateTeams(const Value& list) {
  for (const Value& record : list.items()) {
    const int id = record["id"].toInt<int>();
    if (id < 1 || id > getMaxTeamNum()) continue;
    storeLineup(record);  // first, as the team may take its name from there
    SlgTeam& team = teams_[id];
    // This must be read before the team is overwritten. A team just created here is `Invalid`, so
    // its first record causes no message about a return.
    const bool wasAway = team.state != SLG_TEAM_STATE::Invalid && !team.isEditable();
    team = readSlgTeam(record);
    if (wasAway && team.state == SLG_TEAM_STATE::Idle) {
      Game->tipMsg(stringCfgCom.contentfmt("slg_team_back", team.name));
    }
  }
  updateDeployRedStatus();
}

void SlgTeams::updateTeamTimes(double now) {
  for (auto& [id, team] : teams_) {
    team.calcurTime(now);
    team.calCurCollectRes(now);
  }
}

void SlgTeams::clearTeams() {
  teams_.clear();
  open_ = {1};
  deployRed_.clear();
}

// --- free places ---

void SlgTeams::updateDeployRedStatus() {
  const auto positions = static_cast<std::size_t>(Game->deployDB->getOpenPosNum());
  const auto slots = static_cast<std::size_t>(countOpenTalismanSlots());

  // First all owned companions and talismans count as free, then those in unlocked teams are taken
  // off. With 7 companions, of whom 3 stand in team 1 and 2 in team 2, 2 are free.
  Free free{.companions = std::ssize(Game->attendantDB->getAttendantsList())};
  for (const TalismanData& talisman : Game->talismanDB->getTailsmanList()) {
    if (talisman.pos >= 1 && talisman.pos <= 3) ++free.talismans[static_cast<std::size_t>(talisman.pos - 1)];
  }
  for (const int team : open_) {
    const DeployList& lineup = Game->deployDB->getDeploySLGList(team);
    for (std::size_t i = 0; i < positions; ++i) free.companions -= lineup.pos[i] != 0;
    for (std::size_t i = 0; i < slots; ++i) {
      // Only talismans in the player's list were counted above, so an id that isn't found there
      // must not be taken off.
      const bool isOwned = Game->talismanDB->getTailsmanDataById(lineup.talisman_list[i]) != nullptr;
      free.talismans[i] -= isOwned;
    }
  }

  std::set<int> red;
  // A second pass is needed because the free numbers are right only after all teams have been
  // subtracted.
  for (const int team : open_) {
    const DeployList& lineup = Game->deployDB->getDeploySLGList(team);
    const auto isFilled = [](auto id) { return id != 0; };
    const auto filled = std::ranges::count_if(lineup.pos.begin(), lineup.pos.begin() + positions, isFilled);
    // With 5 open positions, 3 of them filled, and 2 free companions, the team is marked. Without
    // free companions its gaps don't matter.
    bool hasPlace = free.companions > 0 && filled < static_cast<std::ptrdiff_t>(positions);
    // Talismans need somebody who carries them.
    const bool hasBearer = free.companions > 0 || filled > 0;
    for (std::size_t i = 0; i < slots; ++i) {
      // Slot and kind share the index, so a free talisman of kind 3 marks a team only if its third
      // slot is empty.
      hasPlace |= hasBearer && lineup.talisman_list[i] == 0 && free.talismans[i] > 0;
    }
    if (hasPlace) red.insert(team);
  }
  // The new set is stored and the old one compared with it, so listeners hear only of real changes
  // and frequent calls cost no redraw.
  if (std::exchange(deployRed_, red) == red) return;
  Game->notify(GlobalEvent::SLG_TEAM_DEPLOY_RED_DOT);
  Game->dispatchCustomEvent(GlobalEvent::SLG_TEAM_DEPLOY_RED_DOT);
}
