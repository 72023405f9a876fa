#pragma once

#include <optional>

#include "engine/core/Geometry.h"

namespace engine {

/// Where a widget lies in its parent, for parents that change their size. Distances are measured from the
/// parent's edges; two opposite ones stretch the widget. Percentages are shares of the parent's size.
struct LayoutRules {
  std::optional<float> left;
  std::optional<float> right;
  std::optional<float> top;
  std::optional<float> bottom;
  std::optional<float> percentX;
  std::optional<float> percentY;
  std::optional<float> percentWidth;
  std::optional<float> percentHeight;

  bool giveX() const { return left || right || percentX; }
  bool giveY() const { return bottom || top || percentY; }
  bool giveWidth() const { return percentWidth || (left && right); }
  bool giveHeight() const { return percentHeight || (top && bottom); }
  /// Changes what they say something about.
  void apply(Size parent, Vec2 anchor, Vec2& position, Size& size) const;
};

}  // namespace engine
