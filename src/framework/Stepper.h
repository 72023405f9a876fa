#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Node;
class Slider;
class Text;
class Widget;
}  // namespace engine

struct StepperParams {
  int min = 0;
  int max = 100;
  int step = 1;
  int origin = 0;  // the place to start from, counted in steps
  engine::Handler<void(engine::Slider&)> callback = {};
};

/// Makes a slider a way to choose an amount: its children "btnL" and "btnR" take and add one step, also while
/// they are held, and "txt" shows the value on the knob. A greatest value between two steps is rounded up to
/// a whole one.
class Stepper : public engine::Object {
 public:
  /// Tells the first value too, unless `fire` is false.
  static Stepper& decorate(engine::Slider& slider, const StepperParams& params, bool fire = true);
  Stepper(engine::Node& slider, const StepperParams& params);

  /// In steps from the smallest value.
  void setValue(int place, bool fire = true);
  void reset() { setValue(params_.origin, false); }
  int getCurValue() const { return value_; }
  int getPreValue() const { return previous_; }
  /// How far one more step goes, up or down.
  int getStep(bool up) const;
  /// Of the slider's buttons, until the value changes.
  void setEnabled(bool enabled);

 private:
  void change(bool fire);
  int getMax() const;

  engine::Slider& slider_;
  StepperParams params_;
  engine::Widget* less_;
  engine::Widget* more_;
  engine::Text* text_;
  int value_ = 0;
  int previous_ = 0;
};
