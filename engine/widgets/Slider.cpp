#include "engine/widgets/Slider.h"

#include "engine/widgets/ImageView.h"

namespace engine {

Slider::Slider() : knob_(std::make_shared<ImageView>()) {
  addChild(knob_);
  setTouchEnabled(true);
}

void Slider::loadKnob(const std::string& path) {
  knob_->loadTexture(path);
  placeKnob();
}

void Slider::setPercent(float percent) {
  LoadingBar::setPercent(percent);
  placeKnob();
}

void Slider::placeKnob() {
  knob_->setPosition({getContentWidth() * getPercent() / 100, getContentHeight() / 2});
}

bool Slider::isHit(Vec2 world) const { return isPressed() || Widget::isHit(world) || knob_->contains(world); }

void Slider::onTouch(TouchPhase phase, const Touch& touch) {
  if (phase == TouchPhase::Canceled || getContentWidth() <= 0) return;
  const float before = getPercent();
  setPercent(convertToNode(touch.position).x / getContentWidth() * 100);
  if (getPercent() != before) moved_(*this, getPercent());
}

}  // namespace engine
