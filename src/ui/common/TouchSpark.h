#pragma once

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

class Actor;

namespace engine {
class Node;
}

/// A spark where the player taps: `screen.attach<TouchSpark>()`, then `show` and `hide` from its touches.
class TouchSpark : public engine::Object {
 public:
  explicit TouchSpark(engine::Node& holder) : holder_(holder) {}
  /// At a point of the scene.
  void show(engine::Vec2 point);
  void hide();

 private:
  engine::Node& holder_;
  engine::Weak<Actor> spark_;
};
