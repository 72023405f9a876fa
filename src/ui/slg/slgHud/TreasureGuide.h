#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/scene/Scheduler.h"

class Spine;
namespace engine {
class Widget;
}

/// The compass of a treasure hunt. Each use lets its needle point to the treasure, and then it tells for a
/// while how far that still is. With the treasure in view a tap digs.
class TreasureGuide : public engine::Object {
 public:
  explicit TreasureGuide(engine::Widget& panel);

  void show();
  void minimise();
  /// What a tap does, here or on the treasure itself, which brings a minimised compass back first.
  void use();
  /// Every second.
  void update();

 private:
  /// Towards the treasure, from the tile that lies below the needle.
  engine::Vec2 findWay() const;
  bool isInView() const;
  std::string describeDistance(int secondsLeft) const;
  /// "1" or "2" and the step, by the map's kind.
  void play(const char* step, bool isLoop);
  void open();
  void spin();
  void rest();
  void giveUp();

  engine::Widget& panel_;
  engine::Widget& needle_;
  std::shared_ptr<Spine> lid_;
  bool isCooling_ = false;
  bool isOpening_ = false;
  engine::Timer opening_;
};
