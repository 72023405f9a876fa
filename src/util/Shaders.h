#pragma once

#include <array>
#include <memory>

namespace engine {
class Shader;
}
using ShaderPtr = std::shared_ptr<const engine::Shader>;

/// Looks for `Node::setShader`. One that changes nothing is null, the usual way of drawing.

/// The highlight of what is touched: even a tiny strength brightens visibly.
ShaderPtr ComShaderProgram(float brightness);
/// Above 0 lightens up to white at 1, below 0 darkens down to black at −1.
ShaderPtr normalShader(float factor);
/// The same, with light added afterwards.
ShaderPtr normalShader(float factor, float light);
/// Moves red, green and blue towards white, each by its own share, and multiplies the opacity by the fourth.
ShaderPtr ColorAdditionalProgram(const std::array<float, 4>& u_addcolor);
/// Shifts hue (degrees), saturation and lightness of a picture in its own colours.
ShaderPtr hslShader(float dH, float dS, float dL);
