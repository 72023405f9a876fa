/*
 * Makes a picture flow by shifting the part of the texture that is shown, while the node stays in
 * place: update() advances the offset and draw() turns it into texture pixels.
 */
#include "engine/draw/FlowingSprite.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/scene/Scheduler.h"

namespace engine {

FlowingSprite::FlowingSprite(const std::string& path) : Sprite(path) {
  // Not a timer of the node, as stopping its actions doesn't stop the flow.
  scheduler().every(0, {this, [this](double dt) { update(dt); }}, this);
}

void FlowingSprite::update(double dt) {
  if (flow_ == Vec2()) return;
  const Vec2 way = passed_ + flow_ * static_cast<float>(dt);
  // The picture repeats, so the fraction is enough: 0.9 + 0.3 becomes 0.2, and -0.1 becomes 0.9.
  passed_ = {way.x - std::floor(way.x), way.y - std::floor(way.y)};
  if (seen_) changed();
}

void FlowingSprite::draw(Renderer& renderer) {
  const Picture& picture = getPicture();
  const Rect place{0, 0, getContentWidth(), getContentHeight()};
  seen_ = drawTransform().bounds(place).intersects(renderer.getVisibleArea());
  if (!seen_ || !picture) return;
  picture.texture->setRepeating(true);
  const Size size{place.width * picture.density, place.height * picture.density};
  // Texture rows count downwards, so a growing y moves the picture up, while x needs the minus to
  // move it right.
  const Rect area{-passed_.x * picture.area.width, passed_.y * picture.area.height, size.width, size.height};
  renderer.quad(drawTransform(), place, picture.texture.get(), area, drawColor(), drawOpacity());
}

}  // namespace engine
