#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// Shifts the hue, in degrees, the saturation and the lightness of what a node draws. Its own colour and
/// opacity don't count any more.
class ColorHSLComp : public engine::Object {
 public:
  static ColorHSLComp& decorate(engine::Node& node);
  explicit ColorHSLComp(engine::Node& node) : node_(node) { setHSL(0, 0, 0); }

  /// At most 360, 1 and 1.
  void setHSL(float dH, float dS, float dL);

 private:
  engine::Node& node_;
};
