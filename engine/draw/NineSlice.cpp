/*
 * Draws a picture in three rows and three columns, so that the corners keep their size while the
 * parts between them stretch. drawStretched() cuts the target and the picture at matching lines
 * and hands each pair of parts to the renderer; NineSlice calls it with its content size.
 */
#include "engine/draw/NineSlice.h"

#include <algorithm>
#include <array>

#include "engine/draw/Renderer.h"

namespace engine {
namespace {

/// The lines that cut one axis in three parts; a length too short for both edges shrinks them.
std::array<float, 4> cuts(float length, float first, float last) {
  // With a length of 30 and edges of 20 and 40, the edges shrink by half and the cuts are 0, 10,
  // 10 and 30. The 0.001 keeps two empty edges from dividing by 0.
  const float shrink = std::min(1.0F, length / std::max(first + last, 0.001F));
  return {0, first * shrink, length - last * shrink, length};
}

}  // namespace

void drawStretched(Renderer& renderer, const Affine& transform, Size size, const Picture& picture,
                   const Insets& insets, Color color, float opacity) {
  if (!picture) return;
  const Size own = picture.getSize();
  const float room = insets.room;
  size = {size.width + 2 * room, size.height + 2 * room};
  const auto x = cuts(size.width, insets.left, insets.right);
  const auto y = cuts(size.height, insets.top, insets.bottom);
  const auto fromX = cuts(own.width, insets.left, insets.right);
  const auto fromY = cuts(own.height, insets.top, insets.bottom);
  for (std::size_t row = 0; row < 3; ++row) {
    for (std::size_t column = 0; column < 3; ++column) {
      // Rows count from the top but the node's y grows upwards: at a height of 100 and a top of
      // 10, the first row starts at 90. Taking off the room centres the enlarged picture.
      const Rect place{x[column] - room, size.height - y[row + 1] - room, x[column + 1] - x[column],
                       y[row + 1] - y[row]};
      if (place.width <= 0 || place.height <= 0) continue;
      const Rect area{picture.area.x + fromX[column] * picture.density,
                      picture.area.y + fromY[row] * picture.density,
                      (fromX[column + 1] - fromX[column]) * picture.density,
                      (fromY[row + 1] - fromY[row]) * picture.density};
      renderer.quad(transform, place, picture.texture.get(), area, color, opacity);
    }
  }
}

NineSlice::NineSlice(Picture picture, const Insets& insets) : insets_(insets) {
  setPicture(std::move(picture), insets);
  // Only the constructor takes the size from the picture; a later setPicture() leaves it.
  setContentSize(picture_.getSize());
}

void NineSlice::setPicture(Picture picture, const Insets& insets) {
  picture_ = std::move(picture);
  insets_ = insets;
  changed();
}

void NineSlice::draw(Renderer& renderer) {
  drawStretched(renderer, drawTransform(), getContentSize(), picture_, insets_, drawColor(), drawOpacity());
}

}  // namespace engine
