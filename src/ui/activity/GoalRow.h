#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "types/Triple.h"

namespace engine {
class Widget;
}
struct ActContent;

/// Something that an activity asks for or offers, as a row of a list shows it.
struct GoalRow {
  /// What stands at its end.
  enum class Foot { Nothing, Go, Claim, Taken, SoldOut };

  std::string title;
  std::string progress;
  bool isReached = false;  // colours the progress
  std::vector<Triple> award;
  std::int64_t discount = 0;  // so many tenths of the usual price; 0 for none
  Foot foot = Foot::Go;
  std::string lock = {};  // why it can't be done yet
  std::string note = {};
  std::string goTitle;  // of the button that leads there or buys it
  std::optional<Triple> price = {};
  double endsAt = 0;  // a time of the server; 0 for never
  engine::Callback go = {};
  engine::Callback claim = {};
};

/// The welfare screen says less of gifts, and knows none that cost something of the game.
enum class GoalPlace { Activities, Welfare };

/// How an item shows depends on its `E_ACT_CONTENT_TYPE`.
GoalRow goalRowOf(const ActContent& item, GoalPlace place = GoalPlace::Activities);

/// Fills a copy of `ui/activity/goalRow.xml`.
void showGoalRow(engine::Widget& cell, const GoalRow& row);
/// The time that is left, for every second.
void showGoalTime(engine::Widget& cell, double endsAt);
