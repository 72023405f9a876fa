#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/scene/Touch.h"

/// Tells what fingers do to the world map: one drags it, two zoom it, and a short touch is a tap. Only
/// fingers that the map holds count, however they come and go.
class SlgMapTouch : public engine::Object {
 public:
  struct Acts {
    std::function<void(engine::Vec2 point)> press;  // one finger has come
    std::function<void(engine::Vec2 way)> drag;
    /// `change` is added to the zoom; `middle` lies between the fingers since they began.
    std::function<void(float change, engine::Vec2 middle)> pinch;
    std::function<void(engine::Vec2 point)> tap;  // where it began
    std::function<void()> release;                // nothing is dragged or zoomed any more
  };
  explicit SlgMapTouch(Acts acts) : acts_(std::move(acts)) {}

  engine::TouchListener listener();

 private:
  void begin(const engine::Touch& touch);
  void move(const engine::Touches& touches);
  void pinch();
  void end(const engine::Touch& touch, bool mayTap);

  Acts acts_;
  std::vector<engine::Touch> fingers_;  // in the order in which they have come
  std::optional<engine::Vec2> tapStart_;
  bool isDragging_ = false;
  std::optional<float> distance_;  // between the first two
  engine::Vec2 middle_;
};
