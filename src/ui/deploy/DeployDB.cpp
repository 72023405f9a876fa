/*
 * Keeps the player's lineups under a key of troop flag and type, and works out what they have in
 * common: open places, resonating races and power. A lineup arrives either from the server through
 * `onProtocol` or through `replace` after an accepted save. Both build a new record, put it into
 * the map and only then call `tellOthers`, so the marks are worked out from the new data. A record
 * handed out by `share` is thus not overwritten by either, but it is no longer the kept one
 * afterwards.
 */
#include "ui/deploy/DeployDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/BattleRestrainConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantLook.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/talisman/TalismanDB.h"

using engine::Value;

static const GameModule deployDBModule("ui.deploy.DeployDB", &GameClass::deployDB);

namespace {

/// The systems that open the positions; the first one is always open.
constexpr std::array E_DEPLOY_COND_KEY_LIST{0, 43, 44, 45, 46};

constexpr int kResonating = 3;  // companions of one race

}  // namespace

void DeployDB::clear() {
  // Only the map lets go of the records; one that a screen got from `share` lives on until the
  // screen drops it.
  lineups_.clear();
  skips_.clear();
  soldiers_ = 0;
}

// --- lineups ---

void DeployDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::lineup) initDeployList(data);
}

void DeployDB::initDeployList(const Value& data) {
  const Key key{data["flag"].toInt() != 0, data["type"].toInt<int>()};
  auto lineup = std::make_shared<DeployList>();
  lineup->m_type = key.type;
  lineup->power = data["power"].toInt();
  lineup->uphand = data["uphand"].toInt();
  lineup->attr = data["attr"];
  for (const Value& entry : data["ids"].items()) lineup->put(entry["pos"].toInt(), entry["tid"].toInt());
  lineups_[key] = std::move(lineup);
  tellOthers(key);
}

void DeployDB::replace(const Key& key, const std::vector<int>& companions,
                       const std::vector<std::int64_t>& talismans) {
  // Starts from a copy, so power, initiative and `attr` stay as the server last sent them.
  auto lineup = std::make_shared<DeployList>(find(key));
  lineup->m_type = key.type;
  // Cleared first, so that a shorter list leaves nothing old behind: 5, 6 saved over 5, 6, 7 gives
  // 0 in the third place. A list longer than the array is cut off.
  lineup->pos = {};
  lineup->talisman_list = {};
  std::copy_n(companions.begin(), std::min(companions.size(), lineup->pos.size()), lineup->pos.begin());
  std::copy_n(talismans.begin(), std::min(talismans.size(), lineup->talisman_list.size()),
              lineup->talisman_list.begin());
  lineups_[key] = std::move(lineup);
  tellOthers(key);
}

void DeployDB::forgetTalisman(std::int64_t talisman) {
  // Writes into the kept records themselves, so a screen that shares one sees the slot become
  // empty too. The other talismans keep their slots.
  for (const auto& [key, lineup] : lineups_) std::ranges::replace(lineup->talisman_list, talisman, 0);
}

void DeployDB::tellOthers(const Key& key) {
  if (key.isTroop) Game->slgCom->updateDeployRedStatus();
  Game->talismanDB->updateTalismanDeployStatusByDeployData();
}

const DeployList& DeployDB::find(const Key& key) const {
  // Unknown keys share one empty lineup, const so that nobody can fill it. A reference to a kept
  // record lasts only until that record is replaced, so don't hold it across a reply.
  static const DeployList none;
  const auto found = lineups_.find(key);
  return found == lineups_.end() ? none : *found->second;
}

std::shared_ptr<DeployList> DeployDB::share(const Key& key) const {
  const auto found = lineups_.find(key);
  return found == lineups_.end() ? std::make_shared<DeployList>() : found->second;
}

bool DeployDB::checkIsInDeploy(int companion, int type) const {
  // 0 marks a free place, so without the first test "no companion" would be found in any lineup
  // with a gap.
  return companion != 0 && std::ranges::count(getDeployListByType(type).pos, companion) > 0;
}

bool DeployDB::checkTalismanIsInDeploy(std::int64_t talisman, int type) const {
  return std::ranges::count(getDeployListByType(type).talisman_list, talisman) > 0;
}

bool DeployDB::getIsSkip(int battle) const {
  const auto found = skips_.find(battle);
  // A battle that was never set counts as not skipped.
  return found != skips_.end() && found->second;
}

// --- which places are open ---

bool DeployDB::checkThisPosOpen(int position) const {
  // Returns before the table is read, so its first entry is only a filler that keeps the index in
  // step with the position.
  if (position <= 1) return true;
  if (position > std::ssize(E_DEPLOY_COND_KEY_LIST)) return false;
  // Position 3 reads index 2, which is system 44.
  const int system = E_DEPLOY_COND_KEY_LIST[static_cast<std::size_t>(position - 1)];
  return Game->gameSystemCom->checkSystemOpenBySysId(system, true);
}

int DeployDB::getOpenPosNum() const {
  int open = 0;
  // Counts all open positions and doesn't stop at the first closed one, as each depends on a
  // system of its own.
  for (int position = 1; position <= std::ssize(E_DEPLOY_COND_KEY_LIST); ++position) {
    if (checkThisPosOpen(position)) ++open;
  }
  return open;
}

std::string DeployDB::getSlgPosOpenCondStr(int position) {
  return position == 1 ? "" : stringCfgCom.content("slg_att_open_cond");
}

bool DeployDB::checkThisTalismanPosOpen(int slot) const {
  // Slots outside the table are closed, and the check also keeps the index below in range.
  if (slot < 1 || slot > std::ssize(TALISMAN_SLOT_OPEN_SYS)) return false;
  const int system = TALISMAN_SLOT_OPEN_SYS[static_cast<std::size_t>(slot - 1)];
  return Game->gameSystemCom->checkSystemOpenBySysId(system);
}

std::string DeployDB::getTalismanConditionStr(int slot) const {
  if (slot < 1 || slot > std::ssize(TALISMAN_SLOT_OPEN_SYS)) return {};
  const int system = TALISMAN_SLOT_OPEN_SYS[static_cast<std::size_t>(slot - 1)];
  return Game->gameSystemCom->getSystemOpenConditionStr(system, true);
}

// --- races that resonate ---

RaceCounts DeployDB::getHaloList(const std::vector<int>& companions) {
  RaceCounts counts{};
  for (const int companion : companions) {
    // Free places and races outside the array are left out, so entry 0 is still 0 when the races
    // are tested below.
    const auto race = companion > 0 ? BaseAttendantConfig.race(companion) : 0;
    if (race > 0 && race < std::ssize(counts)) ++counts[static_cast<std::size_t>(race)];
  }
  const bool resonates = std::ranges::any_of(counts, [](int count) { return count >= kResonating; });
  // Entry 0 stands for "no race resonates" and gets the full count, as if it were a race that
  // does. Three of race 2 and two of race 1 give 0, 2, 3, 0, 0; two of each give 3, 2, 2, 0, 0.
  counts[0] = resonates ? 0 : kResonating;
  return counts;
}

std::string DeployDB::getHaloIcon(int race, int count) {
  // The last digit is the level, 0 below three companions, then 1 to 3 for three to five. Race 2
  // with four companions gives "battle/bufficon/722.png".
  return engine::formatText("battle/bufficon/7%d%d.png", race, std::max(0, count - kResonating + 1));
}

std::string DeployDB::getHaloTitleStr(int race) {
  if (race == 0) return stringCfgCom.content("deploy_tips_9");
  return stringCfgCom.contentfmt("deploy_tips_8", getAttendantRaceStr(race));
}

std::vector<HaloData> DeployDB::getHaloDataList(int race, const DeployParams& params) {
  // Each race has a block of ten row ids, and the monster tower's lie 100 higher: race 2 reads 20
  // to 25, or 120 to 125 there. Counts without a row are left out, so use `num` and not the index
  // in the list.
  const int first = race * 10 + (params.battle_type == E_BATTLE_TYPE::MONSTER_DUP ? 100 : 0);
  std::vector<HaloData> list;
  for (int count = 0; count <= 5; ++count) {
    if (const auto* row = BattleRestrainConfig.find(first + count)) {
      list.push_back({.num = count, .title = row->title, .desc = row->desc});
    }
  }
  return list;
}

// --- power ---

std::int64_t DeployDB::getAttendBaseDeloyPower(const AttendantData& companion) {
  return calcFightPower(companion.base_attr);
}

std::int64_t DeployDB::getPowerByAttrLst(const std::vector<std::vector<Triple>>& lists) {
  // Amounts of the same attribute are added up across all lists first, so 10 and 5 of one id count
  // as 15, and the power is worked out once from the totals.
  FightAttrs sum;
  for (const auto& list : lists) {
    for (const Triple& triple : list) sum[triple.id] += triple.amount;
  }
  return calcFightPower(sum);
}
