/*
 * Holds a whole number from 0 to a greatest value and shows it as a bar's fill with a knob at its
 * end. A finger's place becomes a percent of the width, setPercent() rounds it to a value, and
 * setValue() stores it and moves bar and knob.
 */
#include "engine/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Attributes.h"
#include "engine/widgets/ImageView.h"

namespace engine {

Slider::Slider() : knob_(std::make_shared<ImageView>()) {
  addChild(knob_);
  setTouchEnabled(true);
}

void Slider::setUp(Attributes& a) {
  LoadingBar::setUp(a);
  knob_->setInsets({.room = a.number("knobRoom", 0)});
  knob_->loadTexture(a.picture("knob"));
  // The greatest value goes first because setValue() clamps to it: otherwise 150 of 200 would be
  // cut to the initial 100.
  setMaxValue(a.whole("max", maxValue_));
  setValue(a.whole("value", value_));
}

void Slider::setMaxValue(int value) {
  maxValue_ = std::max(value, 0);
  setValue(value_);
}

void Slider::setValue(int value) {
  value_ = std::clamp(value, 0, maxValue_);
  LoadingBar::setPercent(
      maxValue_ == 0 ? 0 : 100.0F * static_cast<float>(value_) / static_cast<float>(maxValue_));
  placeKnob();
}

void Slider::setPercent(float percent) {
  // With a greatest value of 4, 60 percent gives 2.4, so the value is 2 and the bar shows 50.
  setValue(
      static_cast<int>(std::lround(std::clamp(percent, 0.0F, 100.0F) / 100 * static_cast<float>(maxValue_))));
}

void Slider::placeKnob() {
  knob_->setPosition({getContentWidth() * getPercent() / 100, getContentHeight() / 2});
}

// A pressed slider is hit everywhere, so a finger lifted beside the track still ends the drag
// normally.
bool Slider::isHit(Vec2 world) const { return isPressed() || Widget::isHit(world) || knob_->contains(world); }

void Slider::onTouch(TouchPhase phase, const Touch& touch) {
  // A list around the slider doesn't get the finger.
  if (phase == TouchPhase::Moved) touches().takeOver(touch.id, *this);
  if (phase == TouchPhase::Canceled || getContentWidth() <= 0) return;
  const int before = value_;
  setPercent(convertToNode(touch.position).x / getContentWidth() * 100);
  if (value_ != before) slid_(*this);
}

}  // namespace engine
