#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// Offers to move the player's castle to the free tile that he has tapped. The offer stands below the tile,
/// and within `room`, a part of the screen.
class MoveCastleMenu : public engine::Object {
 public:
  MoveCastleMenu(engine::Widget& menu, const engine::Widget& room);

  void open(int tile);
  /// A touch beside it closes it.
  void press(engine::Vec2 point);

 private:
  void keepInRoom();
  void move();

  engine::Widget& menu_;
  engine::Widget& panel_;
  const engine::Widget& room_;
  const engine::Vec2 below_;  // the tile
  int tile_ = 0;
};
