/*
 * Edits the player's lineup directly in the shared record that the rules hand out, and puts a copy
 * from the start back in the destructor. Who stands where is in that record, while `assists_`
 * tells which of them are lent and by whom, so the two have to change together. Lookups ask
 * `assists_` first and the player's own companions after it. The number of soldiers is cut to what
 * the lineup needs when companions change, and power and attributes are worked out from all of
 * this on demand.
 */
#include "ui/deploy/DelegateDeploy.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "GameClass.h"
#include "data/LocalDB.h"
#include "engine/core/Format.h"
#include "types/AttendantType.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

namespace {

template <class Places>
auto& at(Places& places, int place) {
  // Position 1 is element 0. Position 0 would wrap round to a huge index, so callers must rule out
  // "none" beforehand.
  return places[static_cast<std::size_t>(place - 1)];
}

/// Who attacks in both ways shows under both.
bool fits(const AttendantData& companion, int filter) {
  using namespace E_ATTENDENT_TYPE;
  // A companion of type `DATK` passes for `ATK` and for `MATK`, but not for `DEFENSE`.
  const bool isBoth = companion.type == DATK && (filter == ATK || filter == MATK);
  return filter == E_DEPLOY_ATT_FILTER::ALL || companion.type == filter || isBoth;
}

}  // namespace

DelegateDeploy::DelegateDeploy(const DeployParams& params)
    : params_(params),
      kind_(battleKind(params.battle_type)),
      rules_(kind_.rules(params)),
      lineup_(rules_->getLineup()),
      stored_(*lineup_) {
  // Has to come before the soldiers and the power: both look up the companions that it loads.
  // `stored_` was copied from `lineup_` before this, so whatever it removes is undone in the end
  // too.
  initList();
  if (kind_.hasSoldiers) {
    soldiers_ = std::min(Game->deployDB->getNormalDupSoldierNum(), Game->ccBuildingCom->getSoldierNum());
    limitSoldiers();
  }
  // The starting point for `takeAttrChanges`, whose first call then tells only what has changed
  // since the screen opened.
  lastAttrs_ = getTotalDeployAttrList();
  storedPower_ = getDeployPower();
  // Who has nobody to lead yet is as strong as he is himself.
  if (getDeployedAttLen() == 0) storedPower_ = std::max(storedPower_, stored_.power);
}

/// What the server has accepted or sent meanwhile is another record.
DelegateDeploy::~DelegateDeploy() { *lineup_ = stored_; }

// --- whom and what the player can choose from ---

void DelegateDeploy::initList() {
  // `order_` keeps the sequence that the rules give, for the lists, and `companions_` finds the
  // same records by id.
  order_ = rules_->getCompanions();
  companions_.clear();
  for (const AttendantPtr& companion : order_) companions_[companion->tid] = companion;
  talismans_ = rules_->getTalismans();
  TalismanDB::sortTalismanList(talismans_);
  // Goes through a copy, because `onCancelSelectDeploy` erases from `assists_` and would
  // invalidate the iterator of the loop.
  for (const auto& [companion, player] : std::map(assists_)) {
    if (!Game->leagueDB->getLeagueHelpData(companion, player)) onCancelSelectDeploy(companion);
  }
}

std::vector<LeagueHelpData> DelegateDeploy::getAttendantListByType(int filter) const {
  // Lent companions come from the league and aren't filtered by type. The player's own are wrapped
  // in the same type below, so that both make one kind of list.
  if (filter == E_DEPLOY_ATT_FILTER::ASSIST) return Game->leagueDB->getSortHelpData();
  std::vector<LeagueHelpData> list;
  for (const AttendantPtr& companion : order_) {
    if (fits(*companion, filter)) list.push_back({.companion = companion});
  }
  return list;
}

std::vector<TalismanData> DelegateDeploy::getTalismanByType(int filter) const {
  std::vector<TalismanData> list;
  std::ranges::copy_if(talismans_, std::back_inserter(list),
                       [filter](const TalismanData& it) { return filter == 0 || it.pos == filter; });
  return list;
}

AttendantPtr DelegateDeploy::getAttendantDataById(int companion) const {
  // The player may own the same companion that somebody lends him, so the lender decides whose
  // record counts. If the loan has ended, the result is null and not the player's own record.
  if (const std::int64_t player = checkDeloyAttIsHelp(companion)) {
    const LeagueHelpData* help = Game->leagueDB->getLeagueHelpData(companion, player);
    return help ? help->companion : nullptr;
  }
  const auto found = companions_.find(companion);
  return found == companions_.end() ? nullptr : found->second;
}

TalismanData DelegateDeploy::getTalismanDataById(std::int64_t talisman) const {
  // A key that matches nothing in the list is taken for a type, not an id.
  const auto found = std::ranges::find(talismans_, talisman, keyOf);
  return found != talismans_.end() ? *found
                                   : TalismanDB::parseMaxTalismanDataByTid(static_cast<int>(talisman));
}

// --- companions in the lineup ---

std::vector<int> DelegateDeploy::getMyDeployList() const {
  std::vector<int> own;
  // Free places count as his own and stay in: {5, 7, 9, 0, 0} with 7 lent gives {5, 9, 0, 0}, one
  // element shorter than the lineup.
  std::ranges::copy_if(lineup_->pos, std::back_inserter(own),
                       [this](int companion) { return checkDeloyAttIsHelp(companion) == 0; });
  return own;
}

Value::List DelegateDeploy::getHelpDeployList() const {
  Value::List assists;
  // `pos` is the place in the full lineup, before the player's own close up: in {5, 7, 9, 0, 0}
  // the lent 7 is sent with position 2.
  for (int position = 1; position <= std::ssize(lineup_->pos); ++position) {
    const int companion = at(lineup_->pos, position);
    const std::int64_t player = checkDeloyAttIsHelp(companion);
    if (player == 0) continue;
    assists.push_back(Value::record({{"att_id", companion}, {"player_id", player}, {"pos", position}}));
  }
  return assists;
}

int DelegateDeploy::getDeployedAttLen() const {
  return static_cast<int>(std::ranges::count_if(lineup_->pos, [](int companion) { return companion != 0; }));
}

int DelegateDeploy::checkIsSelect(const LeagueHelpData& candidate) const {
  const int companion = candidate.tid();
  // The lender must match as well. With 7 lent by player 42 in the lineup, the player's own 7
  // gives 0, as does a 7 from another lender.
  if (companion == 0 || checkDeloyAttIsHelp(companion) != candidate.player_id) return 0;
  const auto found = std::ranges::find(lineup_->pos, companion);
  return found == lineup_->pos.end() ? 0 : static_cast<int>(found - lineup_->pos.begin()) + 1;
}

bool DelegateDeploy::checkHastAttInDeploy(int companion) const {
  return companion != 0 && std::ranges::count(lineup_->pos, companion) > 0;
}

std::int64_t DelegateDeploy::checkDeloyAttIsHelp(int companion) const {
  const auto found = assists_.find(companion);
  return found == assists_.end() ? 0 : found->second;
}

int DelegateDeploy::getFreePosition() const {
  for (int position = 1; position <= std::ssize(lineup_->pos); ++position) {
    // Closed positions are passed over, so 0 can also mean that the only empty ones are closed.
    if (at(lineup_->pos, position) == 0 && rules_->isPositionOpen(position)) return position;
  }
  return 0;
}

bool DelegateDeploy::isHelpUsedUp(const LeagueHelpData& candidate) const {
  return candidate.player_id != 0 && Game->leagueDB->calcHasUsedHelpAttCount() >= LeagueDB::getHelpLimit();
}

/// A lineup has one helper; another one can only take his place.
bool DelegateDeploy::isSecondHelp(const LeagueHelpData& candidate, int position) const {
  // Position 0 stands for "wherever there is room", where nobody is replaced, so a helper already
  // in the lineup then blocks a second one.
  const bool replacesHelp = position != 0 && checkDeloyAttIsHelp(at(lineup_->pos, position)) != 0;
  return candidate.player_id != 0 && !assists_.empty() && !replacesHelp;
}

const char* DelegateDeploy::findObstacle(const LeagueHelpData& candidate) const {
  // The first reason that applies is the one the player reads, so the order matters. A full lineup
  // is named last, when the candidate himself would be fine.
  if (candidate.used > 0) return "deploy_tips_11";
  if (isHelpUsedUp(candidate)) return "deploy_tips_12";
  if (isSecondHelp(candidate, 0)) return "deploy_tips_18";
  if (checkHastAttInDeploy(candidate.tid())) return "deploy_tips_13";
  return getFreePosition() == 0 ? "deploy_tips_1" : nullptr;
}

const char* DelegateDeploy::findObstacle(const LeagueHelpData& candidate, int position) const {
  // The same id at this very position is no obstacle, so a lent 7 can take the place of the
  // player's own 7. At another position it is one, as it would stand there twice.
  const bool isElsewhere =
      checkHastAttInDeploy(candidate.tid()) && at(lineup_->pos, position) != candidate.tid();
  if (candidate.used > 0) return "deploy_tips_11";
  if (isElsewhere) return "deploy_tips_13";
  if (isSecondHelp(candidate, position)) return "deploy_tips_18";
  return isHelpUsedUp(candidate) ? "deploy_tips_12" : nullptr;
}

void DelegateDeploy::setAttendantDeploy(const LeagueHelpData& candidate, int position) {
  // The lender of whoever leaves is forgotten, and so is an earlier one of the newcomer, or the
  // player's own companion would still pass for lent. The new entry must be made before `put`,
  // which looks up the record through it.
  assists_.erase(at(lineup_->pos, position));
  assists_.erase(candidate.tid());
  if (candidate.player_id != 0) assists_[candidate.tid()] = candidate.player_id;
  put(candidate.tid(), position);
}

/// The soldiers follow whoever comes.
void DelegateDeploy::put(int companion, int position) {
  at(lineup_->pos, position) = companion;
  // Clearing a place finds no record and leaves the soldiers alone. Otherwise they are filled up
  // from the city and cut to the need: 5000 in the city and a need of 3000 give 3000.
  const AttendantPtr record = getAttendantDataById(companion);
  if (!kind_.hasSoldiers || !record || record->max_soldier_num == 0) return;
  soldiers_ = Game->ccBuildingCom->getSoldierNum();
  limitSoldiers();
}

void DelegateDeploy::swapAttendants(int position, int other) {
  // Lenders are kept by companion and not by position, so `assists_` needs no change here.
  std::swap(at(lineup_->pos, position), at(lineup_->pos, other));
}

/// His share of the soldiers leaves with him.
void DelegateDeploy::onCancelSelectDeploy(int companion) {
  // The record and the need are read before anything is removed. Once the lender is erased, the
  // lookup could find the player's own companion instead.
  const AttendantPtr record = getAttendantDataById(companion);
  const std::int64_t need = calcSoldierTotalNeed();
  const std::int64_t leaving = record ? record->max_soldier_num : 0;
  // With 500 soldiers, a need of 1000 and 300 of it leaving, 500 * 700 / 1000 = 350 stay. Without
  // any need, the division is avoided and none stay.
  soldiers_ = need > 0 ? soldiers_ * (need - leaving) / need : 0;
  assists_.erase(companion);
  // Gaps go together with the companion: {5, 7, 0, 9, 0} without 7 becomes {5, 9, 0, 0, 0}.
  // `remove_if` leaves stale values at the end, which the fill clears.
  const auto rest = std::ranges::remove_if(
      lineup_->pos, [companion](int standing) { return standing == companion || standing == 0; });
  std::ranges::fill(rest, 0);
  limitSoldiers();
}

// --- talismans in the lineup ---

bool DelegateDeploy::checkIsSelectTalisman(std::int64_t talisman) const {
  return talisman != 0 && std::ranges::count(lineup_->talisman_list, talisman) > 0;
}

bool DelegateDeploy::checkThisTalismanPosIsOccupy(int slot) const {
  return at(lineup_->talisman_list, slot) != 0;
}

void DelegateDeploy::setTalismanDeploy(std::int64_t talisman, int slot) {
  at(lineup_->talisman_list, slot) = talisman;
}

void DelegateDeploy::onCancelTalismanSelect(std::int64_t talisman) {
  // The slot is emptied and the other talismans stay where they are, since a slot takes its own
  // kind.
  std::ranges::replace(lineup_->talisman_list, talisman, std::int64_t{0});
}

void DelegateDeploy::onBtnMaxClicked() {
  // Lent companions are dropped first, or `put` would look up the ranked ones through their old
  // lenders.
  assists_.clear();
  const std::vector<int> ranking = rules_->rankCompanions();
  std::size_t next = 0;
  for (int position = 1; position <= std::ssize(lineup_->pos); ++position) {
    if (!rules_->isPositionOpen(position)) continue;
    // When the ranking runs out, the open places left are emptied: with 1, 2 and 4 open and two
    // companions ranked, 4 gets 0.
    put(next < ranking.size() ? ranking[next] : 0, position);
    ++next;
  }
  // `put` doesn't cut the soldiers for an emptied place, so it is done once here.
  limitSoldiers();
  for (int slot = 1; slot <= std::ssize(lineup_->talisman_list); ++slot) {
    if (!rules_->isSlotOpen(slot)) continue;
    const TalismanData* strongest = TalismanDB::calaMaxPowerTalisman(slot, talismans_);
    // A slot for which nothing is found keeps what it has.
    if (strongest) setTalismanDeploy(keyOf(*strongest), slot);
  }
}

// --- what the player could still do ---

bool DelegateDeploy::checkDeployAttendantRed() const {
  // Counts the player's own whom the rules allow, against all who stand in the lineup, lent ones
  // included: 4 usable and 3 standing give a hint, if an open place is free.
  const auto usable = std::ranges::count_if(
      order_, [this](const AttendantPtr& companion) { return rules_->isAllowed(companion->tid); });
  return getFreePosition() != 0 && usable > getDeployedAttLen();
}

bool DelegateDeploy::checkDeployTalismanRed() const {
  return std::ranges::any_of(talismans_, [this](const TalismanData& talisman) {
    // The kind of a talisman is also the number of its slot, so only that slot is asked about.
    return rules_->isSlotOpen(talisman.pos) && !checkThisTalismanPosIsOccupy(talisman.pos);
  });
}

bool DelegateDeploy::checkAssisRed() const {
  if (!Game->playerDB->isInLeague() || !Game->leagueDB->checkCanUseHelpAtt()) return false;
  // A companion that the player can still lend out is enough for the hint, whatever the lineup
  // looks like.
  if (Game->leagueDB->checkCanDispathMyAtt()) return true;
  return std::ranges::any_of(Game->leagueDB->getSortHelpData(), [this](const LeagueHelpData& help) {
    return !help.myDispath && !findObstacle(help) && rules_->isAllowed(help.tid());
  });
}

// --- soldiers ---

void DelegateDeploy::limitSoldiers() { soldiers_ = std::min(soldiers_, calcSoldierTotalNeed()); }

std::int64_t DelegateDeploy::addSoldier() {
  const std::int64_t need = calcSoldierTotalNeed();
  // The city must have enough for the whole need, not just for the missing part; otherwise the
  // number stays as it is.
  if (Game->ccBuildingCom->getSoldierNum() < need) {
    Game->ccBuildingCom->askToMakeSoldiers();
    return 0;
  }
  // `exchange` sets the new number and gives back the old one: a need of 3000 with 1000 present
  // leaves 3000 and returns 2000.
  return need - std::exchange(soldiers_, need);
}

// --- skipping ---

std::string DelegateDeploy::getSkipKey() const {
  // Made of player and kind of battle, so that players on one device don't share the choice.
  return engine::formatText("%s_skip_type_%d", Game->playerDB->getPlayerUid().print(), params_.battle_type);
}

bool DelegateDeploy::isDefaultSkip() const {
  return rules_->canSkip() && Game->localDB->getBoolForKey(getSkipKey(), true);
}

void DelegateDeploy::setSkip(bool skips) const {
  if (kind_.remembersSkip) Game->localDB->setBoolForKey(getSkipKey(), skips);
}
