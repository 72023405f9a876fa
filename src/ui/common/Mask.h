#pragma once

#include "engine/core/Handler.h"
#include "engine/draw/ColorLayer.h"

/// Black over the whole screen.
class Mask : public engine::ColorLayer {
 public:
  Mask();
  /// Fades one in over the running scene, calls while the screen is black, and fades it out again.
  static void cover(const engine::Callback& whileBlack);
};
