/*
 * Keeps what the server tells about pools and atlas, and joins it with the config tables to answer
 * what is open, what a draw costs and which rewards wait. onProtocol() is the entry for server
 * data and fills four containers keyed by pool, companion or combination id; the getters compute
 * their answers from them on each call, with current tools, time and rank. A pool or combination
 * that the server hasn't mentioned falls back to defaults, so the getters also work before the
 * first reply.
 */
#include "ui/wards/TavernDB.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/ActivityContentConfig.h"
#include "config/AttCombineAtlasConfig.h"
#include "config/DhConfig.h"
#include "config/LuckPoolConfig.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Draws.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/Tools.h"
#include "ui/activity/ActivityCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

static const GameModule tavernDBModule("ui.wards.TavernDB", &GameClass::tavernDB);

namespace {

// Gradations run from 1 to this number, both included.
constexpr int kGradations = 4;

int ticketOf(const LuckPoolConfigRow& row, int count) {
  return static_cast<int>(count == 1 ? row.single_item_id : row.multi_item_id);
}

// Pools without a ticket have the id 0, which must not reach ToolDB as an item.
std::int64_t countTickets(const LuckPoolConfigRow& row, int count) {
  const int ticket = ticketOf(row, count);
  return ticket > 0 ? Game->toolDB->getToolNum(ticket) : 0;
}

// The braces still pick the constructor from a range, since iterators can't become ints. Config
// ids are 64 bits wide, and each is narrowed here.
std::vector<int> toInts(const std::vector<std::int64_t>& numbers) { return {numbers.begin(), numbers.end()}; }

}  // namespace

// --- what the server says ---

void TavernDB::clear() {
  freeTimes_.clear();
  draws_.clear();
  singleAtlas_.clear();
  combinations_.clear();
}

// A full reply empties the combinations first, so ones that it no longer lists disappear. An
// update merges its combinations into the known ones, but its single atlas replaces the old set,
// as readSingleAtlas() clears it in both cases.
void TavernDB::onProtocol(int command, const Value& data) {
  if (command == Cmd::tavern) {
    readPools(data);
    combinations_.clear();
    readCombinations(data["atlas"]);
    readSingleAtlas(data["single_atlas"]);
  } else if (command == Cmd::update_atlas) {
    readCombinations(data["ids"]);
    readSingleAtlas(data["sids"]);
  }
}

void TavernDB::readPools(const Value& data) {
  // Pools that the reply doesn't list keep their former times and counts, since entries are only
  // overwritten here.
  for (const Value& pool : data["free_refresh_time"].items()) {
    freeTimes_[pool["type"].toInt<int>()] = pool["time"].toReal();
  }
  for (const Value& pool : data["ld_num"].items()) {
    draws_[pool["pool"].toInt<int>()] = {pool["draw_num"].toInt<int>(), pool["gold_draw_one"].toInt<int>()};
  }
  // Sent once both maps are filled, but before onProtocol() reads the atlas, so a listener may
  // rely on the pools only. The system entry in TavernCom recounts its number on this event.
  Game->dispatchCustomEvent(GlobalEvent::WARDS_LEFT_TIME_UPDATE);
}

/// All that are listed have been activated.
void TavernDB::readSingleAtlas(const Value& list) {
  singleAtlas_.clear();
  for (const Value& entry : list.items()) singleAtlas_.insert(entry["id"].toInt<int>());
}

void TavernDB::readCombinations(const Value& list) {
  for (const Value& entry : list.items()) {
    // INCOMPLETE is given as the fallback because 0 stands for TAKEN, and an entry without a state
    // would otherwise count as claimed.
    combinations_[entry["id"].toInt<int>()] = {entry["process"].toInt<int>(),
                                               entry["state"].toInt<int>(CombiAtlas::INCOMPLETE)};
  }
}

// --- pools ---

TavernPool TavernDB::parseTavernData(int pool) {
  const auto* row = LuckPoolConfig.find(pool);
  // An unknown pool comes back closed and with nothing but its id.
  if (!row) return {.id = pool};
  return {.id = pool,
          .bg = LuckPoolConfig.bg(pool),
          .name = LuckPoolConfig.name(pool),
          .condition = row->condition,
          .is_open = isOpen(pool),
          .is_open_withAct = row->act_con_id > 0,
          .month_card_effect = row->month_effect > 0,
          .single_item_id = static_cast<int>(row->single_item_id),
          .multi_item_id = static_cast<int>(row->multi_item_id)};
}

bool TavernDB::isOpen(int pool) {
  const auto* row = LuckPoolConfig.find(pool);
  if (!row || !Game->checkConditionList(row->condition)) return false;
  return row->act_con_id == 0 || Game->actCom->isAcContentOpen(static_cast<int>(row->act_con_id));
}

std::vector<TavernPool> TavernDB::getTavernList() const {
  std::vector<TavernPool> open;
  std::vector<TavernPool> closed;
  for (const std::int64_t id : LuckPoolConfig.getIds()) {
    TavernPool pool = parseTavernData(static_cast<int>(id));
    if (pool.is_open) {
      // Closed pools of activities land in neither list, so they vanish instead of showing as
      // locked.
      open.push_back(std::move(pool));
    } else if (!pool.is_open_withAct) {
      closed.push_back(std::move(pool));
    }
  }
  // Descending by the pair: activity pools lead, then the higher id. Open pools 2 and 3 with
  // activity pool 7 come out as 7, 3, 2. Closed ones follow in the order of the config.
  std::ranges::sort(open, std::greater(),
                    [](const TavernPool& pool) { return std::pair(pool.is_open_withAct, pool.id); });
  std::ranges::move(closed, std::back_inserter(open));
  return open;
}

double TavernDB::getRefreshTime(int pool) const {
  const auto found = freeTimes_.find(pool);
  // Negative once the time has passed. A pool without an entry counts from 0 and so gives minus
  // the current time, which callers take as a free draw.
  return (found == freeTimes_.end() ? 0 : found->second) - TimeUtil->getCurTimeStamp();
}

double TavernDB::getActLeftTime(int pool) {
  const auto* row = LuckPoolConfig.find(pool);
  const int content = row ? static_cast<int>(row->act_con_id) : 0;
  if (content == 0 || !Game->actCom->isAcContentOpen(content)) return 0;
  const auto activity = static_cast<int>(ActivityContentConfig.activity_id(content));
  return Game->actCom->getEndTime(activity) - TimeUtil->getCurTimeStamp();
}

Triple TavernDB::getLotteryDrawCost(int pool, int count) const {
  const auto* row = LuckPoolConfig.find(pool);
  if (!row || row->draw_price.empty()) return {};
  // A single ticket for this kind of draw is enough to replace the price, and the pool's paid
  // count and the discount then play no part.
  if (countTickets(*row, count) > 0) return {E_ROLE_ATTR_TYPE::TOOL, ticketOf(*row, count)};

  return getDrawPrice(*row, getLdGoldDrawCount(pool), count == 1 ? 1 : kSeveralDraws,
                      Game->rcgCom->getDiscount());
}

int TavernDB::getDivtTimesByType(int pool) const {
  const auto found = draws_.find(pool);
  return found == draws_.end() ? 0 : found->second.all;
}

int TavernDB::getLdGoldDrawCount(int pool) const {
  const auto found = draws_.find(pool);
  return found == draws_.end() ? 0 : found->second.paid;
}

int TavernDB::getOneDrawLimitCount(int pool) {
  const auto* row = LuckPoolConfig.find(pool);
  return row ? static_cast<int>(getDrawLimit(*row, Game->playerDB->getVip())) : 0;
}

std::int64_t TavernDB::getLotteryDrawRedByTimes(int pool, int count) const {
  const auto* row = LuckPoolConfig.find(pool);
  // A free draw is only ever a single one. With the time run out and 3 single tickets, a count of
  // 1 gives 4; for five at once only the tickets of that kind count.
  const int free = count == 1 && getRefreshTime(pool) <= 0 ? 1 : 0;
  return free + (row ? countTickets(*row, count) : 0);
}

std::int64_t TavernDB::getTavernRedNum() const {
  std::int64_t number = 0;
  for (const LuckPoolConfigRow& row : LuckPoolConfig.getRows()) {
    const auto pool = static_cast<int>(row.id);
    number += countTickets(row, 1) + countTickets(row, kSeveralDraws);
    if (isOpen(pool) && getRefreshTime(pool) <= 0) ++number;
  }
  return number;
}

std::vector<Triple> TavernDB::getDrawDropItems() {
  std::vector<Triple> items;
  for (const int item : {10206, 10207, 10208, 10209}) {
    items.push_back(tools(item, Game->toolDB->getToolNum(item)));
  }
  return items;
}

std::vector<DhRecruits> TavernDB::getAllDhAttList() {
  // Sorted descending, so the highest gradation leads the result. A rank belongs to the gradation
  // of its first companion.
  std::map<int, std::vector<DhRecruits::Rank>, std::greater<>> groups;
  for (const DhConfigRow& row : DhConfig.getRows()) {
    if (row.att_recruit.empty()) continue;
    const auto dh = static_cast<int>(row.id);
    std::vector<DhRecruits::Rank>& ranks = groups[getGradation(static_cast<int>(row.att_recruit.front()))];
    // Inserting at the front turns the ascending order of the config into highest rank first.
    ranks.insert(ranks.begin(), {dh, toInts(row.att_recruit)});
    // Tested after the insertion, so the first rank beyond the player's is still listed. With rank
    // 5 and companions at ranks 3, 5, 8 and 9, the list takes 3, 5 and 8. Ranks without companions
    // were skipped above and don't end the loop.
    if (dh > Game->playerDB->getCurDHId()) break;
  }
  std::vector<DhRecruits> list;
  for (auto& [gradation, ranks] : groups) list.push_back({gradation, std::move(ranks)});
  return list;
}

// --- the atlas ---

bool TavernDB::getSingleAtlasCanGetNum(int tid) const {
  // For a companion the player has, the atlas entry must still be inactive; for one he lacks, the
  // chips decide.
  if (Game->attendantDB->isHaveAttendant(tid)) return !singleAtlas_.contains(tid);
  return getChipCount(tid).isEnough();
}

bool TavernDB::getAttendantRedNumByGradation(int gradation) const {
  return std::ranges::any_of(getAllAttendantGradationList(gradation),
                             [this](int tid) { return getSingleAtlasCanGetNum(tid); });
}

bool TavernDB::getAllSingleAtlasCanGetNum() const {
  for (int gradation = 1; gradation <= kGradations; ++gradation) {
    if (getAttendantRedNumByGradation(gradation)) return true;
  }
  return false;
}

std::vector<CombiAtlas> TavernDB::getCombiList() const {
  std::vector<CombiAtlas> list;
  for (const std::int64_t id : AttCombineAtlasConfig.getIds()) {
    list.push_back(getCombiDataById(static_cast<int>(id)));
  }
  return list;
}

// Progress comes from the server and the description from the config, each optional. Without
// progress the combination is INCOMPLETE at 0; without a config row its name and lists stay empty.
CombiAtlas TavernDB::getCombiDataById(int id) const {
  CombiAtlas combination{.id = id};
  if (const auto known = combinations_.find(id); known != combinations_.end()) {
    combination.process = known->second.process;
    combination.state = known->second.state;
  }
  if (const auto* row = AttCombineAtlasConfig.find(id)) {
    combination.name = row->title_desc;
    combination.combine = toInts(row->combine);
    combination.attrs_per = row->attrs_per;
    combination.attrs = row->attrs;
  }
  return combination;
}

std::vector<int> TavernDB::getTakenCombinations() const {
  std::vector<int> taken;
  for (const auto& [id, progress] : combinations_) {
    if (progress.state == CombiAtlas::TAKEN) taken.push_back(id);
  }
  return taken;
}

int TavernDB::getCombiUngetNum() const {
  return static_cast<int>(std::ranges::count_if(
      combinations_, [](const auto& entry) { return entry.second.state == CombiAtlas::CLAIMABLE; }));
}
