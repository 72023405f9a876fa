#pragma once

#include <functional>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {

/// One finger on the screen, or the mouse, in the scene's coordinates.
struct Touch {
  static constexpr int kMouse = -1;
  int id = 0;  // fingers count from 0
  Vec2 start;
  Vec2 previous;
  Vec2 position;

  bool isMouse() const { return id == kMouse; }
};
using Touches = std::vector<Touch>;

/// What a node does with touches. Nodes are asked from the topmost drawn to the lowest.
struct TouchListener {
  /// Answers whether the touch is claimed; only then do the others follow for this finger.
  Handler<bool(const Touch&)> began;
  Handler<void(const Touch&)> moved;
  Handler<void(const Touch&)> ended;
  /// The touch was taken away: by the system, a block, another node, or because the node left the scene.
  Handler<void(const Touch&)> cancelled;
  /// Called instead of `began` when a child has swallowed the touch. Who answers true hears of it as well,
  /// and can take it over (`TouchDispatcher::takeOver`).
  Handler<bool(const Touch&)> beganInside;
  /// A claimed touch reaches no node below.
  bool swallows = true;
  /// Instead of the above: all claimed fingers that changed in one event, for pinching and dragging.
  Handler<void(const Touches&)> allMoved;

  explicit operator bool() const { return static_cast<bool>(began); }
};

}  // namespace engine
