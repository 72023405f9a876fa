/*
 * Turns a widget's optional edge distances and percentages into position and size, one axis at a
 * time; what no rule covers keeps the value passed in.
 */
#include "engine/widgets/LayoutRules.h"

namespace engine {
namespace {

using Rule = std::optional<float>;

void applyAlong(float parent, const Rule& near, const Rule& far, const Rule& percent, const Rule& percentSize,
                float anchor, float& position, float& size) {
  if (percentSize) size = parent * *percentSize / 100;
  // Comes before the position, which needs the size: in a parent 200 wide, near 10 and far 30 give
  // 160, and anchor 0.5 then gives position 90.
  if (near && far) size = parent - *near - *far;
  if (near) {
    position = *near + size * anchor;
  } else if (far) {
    position = parent - *far - size * (1 - anchor);
  } else if (percent) {
    position = parent * *percent / 100;
  }
}

}  // namespace

void LayoutRules::apply(Size parent, Vec2 anchor, Vec2& position, Size& size) const {
  applyAlong(parent.width, left, right, percentX, percentWidth, anchor.x, position.x, size.width);
  applyAlong(parent.height, bottom, top, percentY, percentHeight, anchor.y, position.y, size.height);
}

}  // namespace engine
