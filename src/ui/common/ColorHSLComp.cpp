/*
 * Turns three shifts into the node's HSL shader, capping them from above only, so negative shifts
 * pass unchanged.
 */
#include "ui/common/ColorHSLComp.h"

#include <algorithm>

#include "engine/scene/Node.h"
#include "util/Shaders.h"

ColorHSLComp& ColorHSLComp::decorate(engine::Node& node) { return node.attach<ColorHSLComp>(); }

void ColorHSLComp::setHSL(float dH, float dS, float dL) {
  node_.setShader(hslShader(std::min(dH, 360.0F), std::min(dS, 1.0F), std::min(dL, 1.0F)));
}
