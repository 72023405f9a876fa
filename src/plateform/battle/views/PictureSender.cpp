/*
 * Queues textures and draws two of them per frame at no size, so that each has been through the
 * renderer before a widget needs it.
 */
#include "plateform/battle/views/PictureSender.h"

#include "engine/draw/Renderer.h"
#include "engine/widgets/ImageView.h"

void PictureSender::addAll(engine::Node& root) {
  root.traverseChildren([this](engine::Node& node) {
    const auto* const image = dynamic_cast<engine::ImageView*>(&node);
    if (image && image->getPicture()) add(image->getPicture().texture);
    return true;
  });
}

void PictureSender::draw(engine::Renderer& renderer) {
  constexpr int kAFrame = 2;
  const engine::Rect& seen = renderer.getVisibleArea();
  // A point in the middle of the visible area: it lies inside the screen, yet covers no pixel.
  const engine::Rect nothing{seen.x + seen.width / 2, seen.y + seen.height / 2, 0, 0};
  for (int i = 0; i < kAFrame && !waiting_.empty(); ++i) {
    renderer.quad({}, nothing, waiting_.front().get(), {}, {}, 1);
    waiting_.pop_front();
  }
}
