/*
 * Keeps one number within a range and shows it on a slider, a label and two buttons. Slides, taps
 * and holds all end in `setNum`, which clamps the number and calls `show`; that redraws the
 * widgets and tells `onChange_`, even when the number is the same as before.
 */
#include "ui/common/CountPicker.h"

#include <algorithm>

#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "ui/common/Clicks.h"

using engine::get;
using engine::Widget;

CountPicker::CountPicker(engine::Node& panel, const CountRange& range, Chosen onChange)
    : panel_(panel),
      slider_(get<engine::Slider>(panel, "pan/slider")),
      btnAdd_(get<Widget>(panel, "pan/btnAdd")),
      btnMinus_(get<Widget>(panel, "pan/btnMinus")),
      range_(range),
      onChange_(std::move(onChange)) {
  slider_.setSlideFunction({this, [this](engine::Slider& slider) { setNum(slider.getValue()); }});
  bindButton(btnAdd_, 1);
  bindButton(btnMinus_, -1);
  // Shows the first number as it was given, without the clamp of `setNum`.
  show();
}

void CountPicker::initWithNum(const CountRange& range) {
  range_ = range;
  setNum(range.nNum);
}

void CountPicker::setNum(int number) {
  // The lower end is applied last, so it wins in an empty range: minNum 1 with maxNum 0 gives 1.
  range_.nNum = std::max(std::min(number, range_.maxNum), range_.minNum);
  show();
}

void CountPicker::bindButton(Widget& button, int step) {
  constexpr double kHold = 1;  // seconds until the number runs by itself, a step a frame
  // `held` lives in the lambda. Each touch schedules a fresh copy that counts from 0, and it stops
  // its own timer once the button is released.
  const auto run = [this, &button, step, held = 0.0](double dt) mutable {
    held += dt;
    if (!button.isPressed()) {
      hold_.stop();
    } else if (held >= kHold) {
      setNum(range_.nNum + step);
    }
  };
  const auto hold = [this, run] {
    hold_.stop();
    hold_ = panel_.scheduleUpdate({this, run});
  };
  bindClickFunc(button, {this, [this, step] { setNum(range_.nNum + step); }}, {.touchBegan = {this, hold}});
}

void CountPicker::show() {
  slider_.setMaxValue(range_.maxNum);
  slider_.setValue(range_.nNum);
  if (auto* number = engine::find<engine::Text>(slider_, "txtNum")) {
    number->setString(std::to_string(range_.nNum));
    number->setPosition(slider_.getKnob().getPosition());
  }
  changeEnabled(btnAdd_, range_.nNum < range_.maxNum);
  changeEnabled(btnMinus_, range_.nNum > range_.minNum);
  onChange_(range_.nNum);
}
