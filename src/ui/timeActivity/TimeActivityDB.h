#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Handler.h"
#include "types/TimeActivityType.h"

namespace engine {
class Value;
}

/// Something that opens every day for a while, a row of `TimeActivityConfig`.
struct TimeActivityData {
  int id = 0;
  int act_type = 0;
  int state = E_TIME_ACT_STATE::CLOSE;
  double time = 0;  // when it opens or closes
};

/// What is on at its hours, as the server has last told.
class TimeActivityDB : public Module {
 public:
  void clear() override { activities_.clear(); }
  void onProtocol(int command, const engine::Value& data);

  /// The first of a kind, an `E_TIME_ACT_TYPE`.
  std::optional<TimeActivityData> getActDataByType(int type) const;
  /// Announced ones count as well.
  bool checkActOpenByType(int type) const;
  /// Goes on if it is open. Otherwise the player learns when it will be.
  void checkActOpenAndTips(int type, const engine::Callback& open) const;

  /// Which one the HUD tells of: one that is open, else the next one that is announced.
  std::optional<int> getCurShowActivityId() const;
  /// What it says: until when that one lasts, or when it opens. Empty for a closed one.
  std::string getActTrackerContent(int id) const;

 private:
  /// An activity can be named twice; the last time counts. Null for an unknown one.
  const TimeActivityData* find(std::int64_t id) const;

  std::vector<TimeActivityData> activities_;
};
