#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class HudTopBar;

/// What has come into the city's stock and the purse flies to its place in the top bar. Their stores keep it
/// until then.
class HudGains : public engine::Object {
 public:
  HudGains(engine::Node& layer, const HudTopBar& bar) : layer_(layer), bar_(bar) {}

  /// Shortly, and not while a pop-up is open: then it waits for the next time.
  void flySoon();
  /// Flies the city's resources to the places of another screen, in the order of `E_BUILDING_SOURCE`.
  void playAddResAnimation(engine::Node& layer, engine::Vec2 start,
                           const std::vector<engine::Widget*>& targets) const;

 private:
  void fly() const;

  engine::Node& layer_;
  const HudTopBar& bar_;
  engine::Timer check_;
};
