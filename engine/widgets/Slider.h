#pragma once

#include <string>

#include "engine/widgets/LoadingBar.h"

namespace engine {

class ImageView;

/// A knob on a track, which stands on one of the places 0 to the greatest value.
class Slider : public LoadingBar {
 public:
  using SlideFunction = Handler<void(Slider&)>;

  Slider();
  void setUp(Attributes& attributes) override;

  void setMaxValue(int value);
  int getMaxValue() const { return maxValue_; }
  /// Values beyond an end are brought to it.
  void setValue(int value);
  int getValue() const { return value_; }
  void setPercent(float percent) override;
  ImageView& getKnob() { return *knob_; }
  /// Called whenever a finger has moved the knob to another value.
  void setSlideFunction(SlideFunction function) { slid_ = std::move(function); }

 protected:
  void onTouch(TouchPhase phase, const Touch& touch) override;
  void onSizeChanged() override { placeKnob(); }
  bool isHit(Vec2 world) const override;

 private:
  void placeKnob();

  std::shared_ptr<ImageView> knob_;
  int maxValue_ = 100;
  int value_ = 100;
  SlideFunction slid_;
};

}  // namespace engine
