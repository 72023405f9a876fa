#pragma once

#include <memory>

#include "engine/draw/Sprite.h"
#include "support/TestEngine.h"

/// A small picture of one colour, to see what it looks like once it has been drawn.
class DrawnColor {
 public:
  explicit DrawnColor(engine::Color color);

  engine::Node& sprite() { return *sprite_; }
  /// On the screen now.
  engine::Color seen();

 private:
  TestEngine engine_;
  std::shared_ptr<engine::Sprite> sprite_;
};

/// Rounding may move a colour a little.
MATCHER_P3(IsAbout, r, g, b, "") {
  const auto isNear = [](int value, int expected) { return std::abs(value - expected) <= 2; };
  *result_listener << static_cast<int>(arg.r) << " " << static_cast<int>(arg.g) << " "
                   << static_cast<int>(arg.b);
  return isNear(arg.r, r) && isNear(arg.g, g) && isNear(arg.b, b);
}
