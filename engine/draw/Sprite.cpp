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
    shown_ = picture_.area;
    changed();
  }
  setContentSize(picture_.getSize());
}

void Sprite::setFlipped(bool horizontally, bool vertically) {
  const Rect& area = picture_.area;
  shown_ = {horizontally ? area.x + area.width : area.x, vertically ? area.y + area.height : area.y,
            horizontally ? -area.width : area.width, vertically ? -area.height : area.height};
  changed();
}

void Sprite::setBlend(Blend blend) {
  blend_ = blend;
  changed();
}

void Sprite::draw(Renderer& renderer) {
  if (!picture_) return;
  renderer.quad(drawTransform(), {0, 0, getContentWidth(), getContentHeight()}, picture_.texture.get(),
                shown_, drawColor(), drawOpacity(), blend_);
}

}  // namespace engine
