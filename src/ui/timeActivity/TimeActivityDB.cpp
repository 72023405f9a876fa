#include "ui/timeActivity/TimeActivityDB.h"

#include <algorithm>
#include <ranges>

#include "GameClass.h"
#include "config/TimeActivityConfig.h"
#include "engine/core/Value.h"

using engine::Value;

static const GameModule gameModule("ui.timeActivity.TimeActivityDB", &GameClass::timeActivityDB);

void TimeActivityDB::onProtocol(int command, const Value& data) {
  constexpr int kList = 29004;
  if (command != kList) return;
  activities_.clear();
  const auto add = [this](const Value& id, int state, double time) {
    const int key = id.toInt<int>();
    activities_.push_back({key, static_cast<int>(TimeActivityConfig.act_type(key)), state, time});
  };
  for (const Value& entry : data["open"].items())
    add(entry["id"], E_TIME_ACT_STATE::OPEN, entry["time"].toReal());
  for (const Value& entry : data["pre_open"].items()) {
    add(entry["id"], E_TIME_ACT_STATE::PRE_OPEN, entry["time"].toReal());
  }
  for (const Value& id : data["close"].items()) add(id, E_TIME_ACT_STATE::CLOSE, 0);
}

std::optional<TimeActivityData> TimeActivityDB::getActDataByType(int type) const {
  const auto found = std::ranges::find(activities_, type, &TimeActivityData::act_type);
  return found == activities_.end() ? std::nullopt : std::optional(*found);
}

/// An activity can be named twice; the last time counts.
bool TimeActivityDB::checkActOpenByType(int type) const {
  for (const TimeActivityConfigRow& row : TimeActivityConfig.getRows()) {
    const auto latest = std::views::reverse(activities_);
    const auto found = std::ranges::find(latest, row.id, &TimeActivityData::id);
    if (row.act_type == type && found != latest.end() && found->state != E_TIME_ACT_STATE::CLOSE) return true;
  }
  return false;
}

void TimeActivityDB::checkActOpenAndTips(int type, const engine::Callback& open) const {
  if (checkActOpenByType(type)) return open();
  std::string tip;
  for (const TimeActivityConfigRow& row : TimeActivityConfig.getRows()) {
    if (row.act_type == type) tip = row.tips;
  }
  Game->tipMsg(tip);
}
