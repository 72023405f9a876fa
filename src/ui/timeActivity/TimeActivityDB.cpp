/*
 * Keeps the server's latest list of daily activities and answers which are on, which to show and
 * what to say of them. Each `Cmd::activity` message replaces the whole list, with open entries
 * first, then announced and closed ones. The queries lean on that order: a search by type takes
 * the first match, a search by id the last. Kinds and wording come from `TimeActivityConfig`,
 * joined by id.
 */
#include "ui/timeActivity/TimeActivityDB.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "GameClass.h"
#include "config/TimeActivityConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Value.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"

using engine::Value;

static const GameModule timeActivityDBModule("ui.timeActivity.TimeActivityDB", &GameClass::timeActivityDB);

void TimeActivityDB::onProtocol(int command, const Value& data) {
  if (command != Cmd::activity) return;
  activities_.clear();
  // An activity comes with its time, as a pair or by their names; a closed one is a mere id.
  const auto add = [&](const char* list, int state) {
    for (const Value& entry : data[list].items()) {
      const Value& id = entry.isList() ? entry[0] : entry.isRecord() ? entry["id"] : entry;
      const Value& time = entry.isList() ? entry[1] : entry["time"];
      const auto key = id.toInt<int>();
      const auto type = static_cast<int>(TimeActivityConfig.act_type(key));
      activities_.push_back({key, type, state, time.toReal()});
    }
  };
  add("open", E_TIME_ACT_STATE::OPEN);
  add("pre_open", E_TIME_ACT_STATE::PRE_OPEN);
  add("close", E_TIME_ACT_STATE::CLOSE);
}

std::optional<TimeActivityData> TimeActivityDB::getActDataByType(int type) const {
  const auto found = std::ranges::find(activities_, type, &TimeActivityData::act_type);
  return found == activities_.end() ? std::nullopt : std::optional(*found);
}

const TimeActivityData* TimeActivityDB::find(std::int64_t id) const {
  // Read backwards, so that for an id listed both as open and as closed the closed entry wins. The
  // pointer leads into `activities_` and holds only until the next message or `clear`.
  const auto latest = std::views::reverse(activities_);
  const auto found = std::ranges::find(latest, id, &TimeActivityData::id);
  return found == latest.end() ? nullptr : &*found;
}

bool TimeActivityDB::checkActOpenByType(int type) const {
  // Goes from the table's rows to `find`, so that only the last entry of each id counts.
  return std::ranges::any_of(TimeActivityConfig.getRows(), [=, this](const TimeActivityConfigRow& row) {
    const TimeActivityData* const activity = find(row.id);
    return row.act_type == type && activity && activity->state != E_TIME_ACT_STATE::CLOSE;
  });
}

void TimeActivityDB::checkActOpenAndTips(int type, const engine::Callback& open) const {
  if (checkActOpenByType(type)) return open();
  std::string tip;
  for (const TimeActivityConfigRow& row : TimeActivityConfig.getRows()) {
    if (row.act_type == type) tip = row.tips;
  }
  Game->tipMsg(tip);
}

std::optional<int> TimeActivityDB::getCurShowActivityId() const {
  const auto next = std::ranges::min_element(activities_, {}, [](const TimeActivityData& activity) {
    // Relies on the numbers of the states rising from OPEN through PRE_OPEN to CLOSE. Open ones
    // tie at 0 and the first of them wins; of two announced for 500 and 300, the one for 300 does.
    return std::pair(activity.state, activity.state == E_TIME_ACT_STATE::PRE_OPEN ? activity.time : 0);
  });
  const bool isAny = next != activities_.end() && next->state != E_TIME_ACT_STATE::CLOSE;
  return isAny ? std::optional(next->id) : std::nullopt;
}

std::string TimeActivityDB::getActTrackerContent(int id) const {
  const TimeActivityData* const activity = find(id);
  if (!activity || activity->state == E_TIME_ACT_STATE::CLOSE) return {};
  return stringCfgCom.contentfmt(
      activity->state == E_TIME_ACT_STATE::OPEN ? "time_activity_open" : "time_activity_announced",
      TimeActivityConfig.desc(id), TimeEx::timeFormatStr(activity->time - TimeUtil->getCurTimeStamp()));
}
