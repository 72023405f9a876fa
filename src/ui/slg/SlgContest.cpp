/*
 * Holds what the server tells of the contest over the caves and works out from it what is open and
 * what the player may collect. The protected readers fill separate stores: the round with its open
 * caves, the player's own part, and the public records of caves. The getters combine these with
 * config tables and answer with defaults until something has been read. Times are the start of the
 * game day plus configured seconds, so they need none of the stores.
 */
#include "ui/slg/SlgContest.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandLevyConfig.h"
#include "config/WorldMap.h"
#include "data/StringCfgCom.h"
#include "data/tables/Steps.h"
#include "engine/core/Format.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "rules/CaveYields.h"
#include "types/RowKey.h"
#include "types/SlgType.h"

using engine::Value;

namespace {

constexpr int kDay = 24 * 60 * 60;

/// Seconds of the game day at which the contest is announced, begins and ends.
const Value& contestHours() { return SystemParamConfig.value(157); }

CaveConqueror readConqueror(const Value& record) {
  return {.id = record["id"].toInt<int>(),
          .player_name = record["player_name"].toText(),
          .dh = record["dh"].toInt<int>(),
          .sex = record["sex"].toInt<int>(),
          .avatar = record["avatar"].toInt<int>(),
          .pendant = record["pendant"].toInt<int>(),
          .liked = record["liked"].toInt<int>(),
          .liked_num = record["liked_num"].toInt<int>()};
}

}  // namespace

std::vector<ContestCave> readContestCaves(const Value& list) {
  std::vector<ContestCave> caves;
  for (const Value& record : list.items()) {
    // Levels start at 1, so a lower number is raised to it. The record goes in first, and its
    // conquerors are then appended to it in place.
    caves.push_back({.id = record["id"].toInt<int>(),
                     .fl_level = std::max(1, record["fl_level"].toInt<int>()),
                     .league_id = record["league_id"].toInt(),
                     .league_name = record["league_name"].toText(),
                     .def_league_id = record["def_league_id"].toInt(),
                     .state = record["state"].toInt<int>(),
                     .conquered_num = record["conquered_num"].toInt<int>()});
    for (const Value& conqueror : record["conquerors"].items()) {
      caves.back().conquerors.push_back(readConqueror(conqueror));
    }
  }
  return caves;
}

// --- what the server says ---

void SlgContest::clearContest() {
  turn_ = 1;
  state_ = SLG_CAVE_OPEN_STATE::NotOpen;
  open_.clear();
  mine_ = {};
  caves_.clear();
  conquests_.clear();
}

// The whole set is replaced, so caves of an earlier round don't linger in `open_`.
void SlgContest::readContest(const Value& data) {
  turn_ = data["round"].toInt<int>();
  state_ = data["fl_state"].toInt<int>();
  open_.clear();
  for (const Value& cave : data["open_list"].items()) open_.insert(cave.toInt<int>());
}

/// Caves that aren't in the list keep what is known of them.
void SlgContest::readMyCaves(const Value& data) {
  mine_.liked = data["tdy_liked"].toInt<int>();
  for (const Value& record : data["fairy_land_player"].items()) readMyCave(record);
}

void SlgContest::readMyCave(const Value& record) {
  mine_.myCaveInfo[record["id"].toInt<int>()] = {
      .last_conqueror_id = record["last_conqueror_id"].toInt<int>(),
      .levy_num = record["levy_num"].toInt<int>(),
      .fl_level = std::max(1, record["fl_level"].toInt<int>())};
}

// The total for today comes from the reply, but the conqueror's own count is raised here, so each
// reply must be read only once. A cave that isn't known yet gets an empty record, and the loop
// then does nothing.
void SlgContest::readPraise(const Value& reply) {
  mine_.liked = reply["tdy_liked"].toInt<int>();
  for (CaveConqueror& each : caves_[reply["id"].toInt<int>()].conquerors) {
    if (each.id != reply["conqueror_id"].toInt()) continue;
    each.liked = 1;
    ++each.liked_num;
  }
}

/// Those that aren't in the list stay as they are.
void SlgContest::readCaves(const Value& list) {
  for (ContestCave& cave : readContestCaves(list)) caves_[cave.id] = std::move(cave);
}

// The shared empty record spares callers a null check; its `id` is 0.
const ContestCave& SlgContest::getCave(int cave) const {
  static const ContestCave unknown;
  const auto found = caves_.find(cave);
  return found == caves_.end() ? unknown : found->second;
}

// --- the contest ---

int SlgContest::getCaveOpenState(int cave) const {
  // While the contest is open, a cave outside this round still answers `NotOpen`.
  return open_.contains(cave) ? state_ : SLG_CAVE_OPEN_STATE::NotOpen;
}

bool SlgContest::checkCaveInTimeOpen(int cave) const {
  return getCaveOpenState(cave) == SLG_CAVE_OPEN_STATE::Open;
}

bool SlgContest::checkInCaveOpenDay() {
  constexpr int kThursday = 4;  // the first day of all
  constexpr int kWednesday = 3;
  constexpr int kSaturday = 6;
  // Of the game day, as the hours are: the device's own may be another.
  const auto day = std::llround((TimeUtil->getZeroTime() + 8 * 60 * 60) / kDay);
  // Midnight at UTC+8 plus 8 hours is a whole number of days since 1 January 1970, a Thursday. Day
  // 6 gives (6 + 4) % 7 = 3, a Wednesday.
  const auto weekday = (day + kThursday) % 7;
  return weekday == kWednesday || weekday == kSaturday;
}

CaveTimes SlgContest::getCaveOpenTime() {
  const double today = TimeUtil->getZeroTime();
  const Value& hours = contestHours();
  return {today + hours[0].toReal(), today + hours[1].toReal(), today + hours[2].toReal()};
}

std::string SlgContest::getCaveOpenTimeDesc(int state) {
  // From 3 on, one text serves all states and takes the number itself. Below that the state picks
  // the text, as 2 picks `slg_open_time2`, which is given the opening and closing hours.
  if (state >= 3) return stringCfgCom.contentfmt("slg_open_time3", state);
  const Value& hours = contestHours();
  return stringCfgCom.contentfmt(engine::formatText("slg_open_time%d", state),
                                 TimeEx::GetHoursMinuteFormatStr(hours[1].toReal()),
                                 TimeEx::GetHoursMinuteFormatStr(hours[2].toReal()));
}

// --- what caves yield ---

const SlgContest::MyCave* SlgContest::getCaveMyCaveInfo(int cave) const {
  const auto found = mine_.myCaveInfo.find(cave);
  return found == mine_.myCaveInfo.end() ? nullptr : &found->second;
}

int SlgContest::getCaveLevyRedNum(int cave) const {
  const MyCave* mine = getCaveMyCaveInfo(cave);
  // A place of -1 is a part too, so only 0 hides `levy_num`. With 2 left at place 0 in one cave
  // and 3 at place -1 in another, the sum over both is 3.
  return mine && mine->last_conqueror_id != 0 ? mine->levy_num : 0;
}

std::int64_t SlgContest::getCaveRedNum() const {
  std::int64_t sum = 0;
  for (const auto& [cave, mine] : mine_.myCaveInfo) sum += getCaveLevyRedNum(cave);
  return sum;
}

double SlgContest::getCaveNextOutputTime(bool isContested) {
  const double second = TimeUtil->getCurTimeStamp() - TimeUtil->getZeroTime();
  // Both are seconds of the game day: at 3600, with the next yield at 7200, the wait is 3600.
  return nextCaveYield(second, isContested) - second;
}

/// Who has no part in a cave sees the best that it gives. Behind the places comes what all others get.
std::vector<Triple> SlgContest::getCaveOutput(int cave, int level) const {
  const auto& rows = SlgCaveLevyMap[rowKey(level, 10, cave)];
  // `front` and `back` below need at least one row.
  if (rows.empty()) return {};
  const MyCave* mine = getCaveMyCaveInfo(cave);
  if (!mine || mine->last_conqueror_id == 0) return rows.front()->award;
  const auto* row = bracketOf(rows, &WorldFairyLandLevyConfigRow::award_range, mine->last_conqueror_id);
  // Without a matching bracket, as is meant for a place of -1, the last row applies.
  return (row ? row : rows.back())->award;
}
