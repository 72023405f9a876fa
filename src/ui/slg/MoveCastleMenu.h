#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// Offers to move the player's castle to the free tile that he has tapped.
class MoveCastleMenu : public engine::Object {
 public:
  explicit MoveCastleMenu(engine::Widget& menu);

  void open(int tile);
  /// A touch beside it closes it.
  void press(engine::Vec2 point);

 private:
  void move();

  engine::Widget& menu_;
  int tile_ = 0;
};
