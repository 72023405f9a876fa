#include "engine/widgets/Button.h"

#include "engine/Engine.h"

namespace engine {

Button::Button() : title_(std::make_shared<Label>()) {
  title_->setAnchorPoint({0.5F, 0.5F});
  addChild(title_);
  setTouchEnabled(true);
}

void Button::loadTextures(const std::string& normal, const std::string& pressed,
                          const std::string& disabled) {
  const auto load = [](const std::string& path) { return path.empty() ? Picture() : pictures().load(path); };
  normal_ = load(normal);
  pressed_ = load(pressed);
  disabled_ = load(disabled);
  if (takesPictureSize_) setContentSize(normal_.getSize());
  changed();
}

void Button::setInsets(const Insets& insets) {
  insets_ = insets;
  changed();
}

void Button::setTitleOffset(Vec2 offset) {
  titleOffset_ = offset;
  placeTitle();
}

void Button::setTitleString(const std::string& title) { title_->setString(title); }

void Button::onLookChanged() {
  placeTitle();
  changed();
}

void Button::placeTitle() {
  const Vec2 middle{getContentWidth() / 2, getContentHeight() / 2};
  title_->setPosition(middle + titleOffset_ - Vec2{0, isPressed() ? pressedDepth_ : 0});
}

void Button::draw(Renderer& renderer) {
  const Picture& special = isEnabled() ? pressed_ : disabled_;
  const bool showsSpecial = special && (isPressed() || !isEnabled());
  drawStretched(renderer, drawTransform(), getContentSize(), showsSpecial ? special : normal_, insets_,
                drawColor(), drawOpacity());
}

}  // namespace engine
