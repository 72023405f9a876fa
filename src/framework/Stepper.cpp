/*
 * Lets a slider choose an amount between two limits in steps. The slider itself counts whole steps
 * from 0, and the value is worked out from its place. Buttons, dragging and setValue all end in
 * change, which remembers the value before, renews the text and the buttons, and calls the
 * callback if asked to.
 */
#include "framework/Stepper.h"

#include <algorithm>

#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "ui/common/Clicks.h"

Stepper& Stepper::decorate(engine::Slider& slider, const StepperParams& params, bool fire) {
  auto& stepper = slider.attach<Stepper>(params);
  stepper.change(fire);
  return stepper;
}

Stepper::Stepper(engine::Node& slider, const StepperParams& params)
    : slider_(dynamic_cast<engine::Slider&>(slider)),
      params_(params),
      less_(engine::find<engine::Widget>(slider, "btnL")),
      more_(engine::find<engine::Widget>(slider, "btnR")),
      text_(engine::find<engine::Text>(slider, "txt")) {
  // A step of at least 1 keeps the division below from dividing by zero.
  params_.step = std::max(params_.step, 1);
  // Counted in 64 bits, since the distance between two far limits may not fit an int.
  const auto range = std::int64_t{params_.max} - params_.min;
  // Rounds the number of steps up: 0 to 100 by 30 gives (100 + 29) / 30 = 4 steps, so getMax is
  // 120 and not 100.
  slider_.setMaxValue(static_cast<int>((range + params_.step - 1) / params_.step));
  slider_.setValue(params_.origin);
  // Set here already, so that the first change call takes the starting value as the previous one
  // and not 0.
  value_ = params_.min + slider_.getValue() * params_.step;
  const auto stepBy = [this](engine::Widget* button, int steps) {
    if (!button) return;
    bindClickFunc(*button, {this, [this, steps] { setValue(slider_.getValue() + steps); }},
                  {.longPress = true});
  };
  stepBy(less_, -1);
  stepBy(more_, 1);
  slider_.setSlideFunction({this, [this](engine::Slider&) { change(true); }});
}

int Stepper::getMax() const { return params_.min + slider_.getMaxValue() * params_.step; }

void Stepper::setValue(int place, bool fire) {
  slider_.setValue(place);
  change(fire);
}

int Stepper::getStep(bool up) const {
  // At either limit the rest is 0, so no further step is promised.
  return std::min(params_.step, up ? getMax() - value_ : value_ - params_.min);
}

void Stepper::setEnabled(bool enabled) {
  for (engine::Widget* button : {less_, more_}) {
    if (button) changeEnabled(*button, enabled);
  }
}

void Stepper::change(bool fire) {
  previous_ = value_;
  value_ = params_.min + slider_.getValue() * params_.step;
  // A text with a numerator child shows value and total and stays where it is; a plain one shows
  // the value and moves with the knob.
  if (text_ && engine::findNode(*text_, "txtNumerator")) {
    handlePercent(*text_, value_, getMax());
  } else if (text_) {
    text_->setString(std::to_string(value_));
    text_->setPosition(slider_.getKnob().getPosition());
  }
  // At a limit the button that would lead beyond it is switched off.
  if (less_) changeEnabled(*less_, value_ > params_.min);
  if (more_) changeEnabled(*more_, value_ < getMax());
  if (fire) params_.callback(slider_);
}
