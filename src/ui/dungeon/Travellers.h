#pragma once

#include <memory>

#include "engine/core/Object.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class Actor;

/// Those who walk through the main dungeon while the player rests, and the box that they fill.
class Travellers : public engine::Object {
 public:
  explicit Travellers(engine::Node& panel);

  /// In some stages they tell the player what the box is for.
  void talkIn(int stage);
  /// The companion of the road wears what the player has chosen.
  void showSkin();
  /// The heap grows as time passes.
  void showAward();

 private:
  void openBox();

  engine::Node& panel_;
  std::shared_ptr<engine::Widget> panZone_;
  std::shared_ptr<engine::Widget> panAwardSpine_;
  std::shared_ptr<Actor> box_;
  std::shared_ptr<Actor> heap_;
  int skin_ = 0;
  int level_ = -1;  // of the heap
  engine::Timer opening_;
};
