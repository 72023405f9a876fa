#pragma once

#include "engine/core/Object.h"
#include "types/SlgType.h"

namespace engine {
class TextField;
class Widget;
}  // namespace engine

/// The tile in the middle of the world map, and the way to another one.
class SlgCoordinates : public engine::Object {
 public:
  explicit SlgCoordinates(engine::Widget& panel);

  void show(SlgGrid grid);

 private:
  void watch(engine::TextField& field);
  void go();

  engine::TextField& x_;
  engine::TextField& y_;
};
