#pragma once

#include <string>

#include "engine/widgets/LoadingBar.h"

namespace engine {

class ImageView;

/// A knob on a track. The fill behind the knob is the bar's own.
class Slider : public LoadingBar {
 public:
  using SlideFunction = Handler<void(Slider&, float percent)>;

  Slider();

  void loadKnob(const std::string& path);
  void setPercent(float percent);
  /// Called whenever a finger moves the knob.
  void setSlideFunction(SlideFunction function) { moved_ = std::move(function); }

 protected:
  void onTouch(TouchPhase phase, const Touch& touch) override;
  void onSizeChanged() override { placeKnob(); }
  bool isHit(Vec2 world) const override;
  /// A list under a slider doesn't take the finger away.
  ScrollView* getScrollView() const override { return nullptr; }

 private:
  void placeKnob();

  std::shared_ptr<ImageView> knob_;
  SlideFunction moved_;
};

}  // namespace engine
