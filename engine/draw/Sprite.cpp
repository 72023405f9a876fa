/*
 * Keeps a picture with its mirroring and blending, calls `changed` only for real changes, and
 * hands the renderer one quad that fills the content size.
 */
#include "engine/draw/Sprite.h"

#include "engine/Engine.h"

namespace engine {

Sprite::Sprite(const std::string& path) : Sprite(pictures().load(path)) {}

Sprite::Sprite(Picture picture) {
  setAnchorPoint({0.5F, 0.5F});
  setPicture(std::move(picture));
}

void Sprite::setPicture(Picture picture) {
  if (picture_ != picture) {
    picture_ = std::move(picture);
    changed();
  }
  // Done for an equal picture too, as the content size may have been changed since.
  setContentSize(picture_.getSize());
}

void Sprite::setFlipped(bool horizontally, bool vertically) {
  if (flippedX_ == horizontally && flippedY_ == vertically) return;
  flippedX_ = horizontally;
  flippedY_ = vertically;
  changed();
}

void Sprite::setBlend(Blend blend) {
  if (blend_ == blend) return;
  blend_ = blend;
  changed();
}

void Sprite::draw(Renderer& renderer) {
  if (!picture_) return;
  Rect area = picture_.area;
  // An area at x = 10 with width 20 becomes x = 30 with width -20: the same pixels, read from
  // right to left.
  if (flippedX_) area = {area.x + area.width, area.y, -area.width, area.height};
  if (flippedY_) area = {area.x, area.y + area.height, area.width, -area.height};
  renderer.quad(drawTransform(), {0, 0, getContentWidth(), getContentHeight()}, picture_.texture.get(), area,
                drawColor(), drawOpacity(), blend_);
}

}  // namespace engine
