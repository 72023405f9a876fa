/*
 * Holds the one current `Display`, which `setUpDisplay` computes and also gives to the director as
 * its visible size. Before that, `display()` returns the design size at scale 1.
 */
#include "framework/Display.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Director.h"
#include "engine/system/Screen.h"

namespace {

Display current;

}  // namespace

Display fitDisplay(engine::Size pixels) {
  // In whole hundredths: 736 pixels for 640 units are 1.15, which a quotient of reals misses.
  const auto hundredths = [](float length, float units) {
    return static_cast<long>(length) * 100 / static_cast<long>(units);
  };
  // The tighter side decides: 1080 by 2400 pixels give 168 and 211, so the scale is 1.68 and about
  // 643 by 1429 units are visible.
  const long scale =
      std::min(hundredths(pixels.width, kDesignSize.width), hundredths(pixels.height, kDesignSize.height));
  const float fitScale = static_cast<float>(std::max(scale, 1L)) / 100;
  return {pixels, fitScale, {pixels.width / fitScale, pixels.height / fitScale}};
}

void setUpDisplay() { setUpDisplay(engine::screen().getPixelSize()); }

void setUpDisplay(engine::Size pixels) {
  current = fitDisplay(pixels);
  engine::director().setVisibleSize(current.size);
}

const Display& display() { return current; }
