/*
 * Fills the node's content rectangle through a quad without a texture, which leaves just the
 * node's colour and opacity.
 */
#include "engine/draw/ColorLayer.h"

#include "engine/draw/Renderer.h"

namespace engine {

ColorLayer::ColorLayer(Color color, int opacity, Size size) {
  setColor(color);
  setOpacity(opacity);
  setContentSize(size);
}

void ColorLayer::draw(Renderer& renderer) {
  renderer.quad(drawTransform(), {0, 0, getContentWidth(), getContentHeight()}, nullptr, {}, drawColor(),
                drawOpacity());
}

}  // namespace engine
