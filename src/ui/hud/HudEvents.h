#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}
struct CaveTimes;

/// The buttons of what goes on in the world just now, one above another beside the list of teams.
class HudEvents : public engine::Object {
 public:
  explicit HudEvents(engine::Widget& panel);

  /// The contest over the caves, and how long until it opens or ends.
  void refresContestBtn();
  /// The hunt for a treasure, on the world map only.
  void updateTreasureMapBtn();

 private:
  void updateContestChildren();

  engine::Widget& panel_;
};

/// What the contest's button counts down to; empty when there is no contest to show.
std::string tellContest(const CaveTimes& times, double now);
