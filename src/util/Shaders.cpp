/*
 * Makes the looks that change how a node's pixels are drawn. Each is a piece of shader code that
 * alters `texel` by the four numbers in `change`; the functions below pack their arguments into
 * these, and `make` joins both into a shader. Strengths of 0 give null in `ComShaderProgram` and
 * `normalShader`.
 */
#include "util/Shaders.h"

#include "engine/draw/Shader.h"

// The engine's colours are multiplied by their opacity, these looks are meant for those that aren't.

namespace {

// Lays the colour over itself as light. At a strength of 0.5, 0.4 becomes 1 − 0.6 · 0.4 = 0.76.
// The 0.001 prevents a division by zero in clear pixels.
constexpr const char* kHighlight = R"(
  vec3 c = texel.rgb / max(texel.a, 0.001);
  texel.rgb = (1.0 - (1.0 - c) * (1.0 - c * (1.0 + change.x))) * texel.a;
)";

/// Faint pixels, the edges of pictures, keep their colour.
constexpr const char* kLighten = R"(
  if (texel.a >= 0.1) {
    vec3 c = texel.rgb / texel.a;
    c += change.x >= 0.0 ? (1.0 - c) * change.x : c * change.x;
    texel.rgb = clamp(c + change.y, 0.0, 1.0) * texel.a;
  }
)";

// White is `texel.a` here, as colours are multiplied already: at opacity 0.5, a red of 0.2 with a
// share of 0.5 becomes 0.35. For the same reason the last factor must scale all four channels.
constexpr const char* kAdd = R"(
  texel.rgb += change.rgb * (texel.a - texel.rgb);
  texel *= change.a;
)";

/// Colours between the sectors of the hue circle, then drawn together by saturation and lightness.
constexpr const char* kHsl = R"(
  vec4 pure = texture2D(picture, uv);
  vec3 c = pure.rgb / max(pure.a, 0.001);
  float top = max(c.r, max(c.g, c.b));
  float low = min(c.r, min(c.g, c.b));
  float range = top - low;
  float light = (top + low) / 2.0;
  float hue = 0.0;
  float full = 0.0;
  if (range > 0.0) {
    full = range / (light <= 0.5 ? top + low : 2.0 - top - low);
    hue = top == c.r ? (c.g - c.b) / range : top == c.g ? (c.b - c.r) / range + 2.0 : (c.r - c.g) / range + 4.0;
    if (hue < 0.0) hue += 6.0;
  }
  hue = min(6.0, hue + change.x / 60.0);
  full = clamp(full + change.y, 0.0, 1.0);
  light += change.z;
  vec3 tone = clamp(abs(mod(hue + vec3(0.0, 4.0, 2.0), 6.0) - 3.0) - 1.0, 0.0, 1.0);
  c = light + full * (tone - 0.5) * (1.0 - abs(2.0 * light - 1.0)) + change.z;
  texel = vec4(clamp(c, 0.0, 1.0) * pure.a, pure.a);
)";

ShaderPtr make(const char* source, const std::array<float, 4>& change) {
  const auto shader = std::make_shared<engine::Shader>(source);
  shader->setValue("change", change);
  return shader;
}

}  // namespace

ShaderPtr ComShaderProgram(float brightness) {
  return brightness > 0 ? make(kHighlight, {brightness, 0, 0, 0}) : nullptr;
}

ShaderPtr normalShader(float factor) { return normalShader(factor, 0); }

ShaderPtr normalShader(float factor, float light) {
  return factor != 0 || light != 0 ? make(kLighten, {factor, light, 0, 0}) : nullptr;
}

ShaderPtr ColorAdditionalProgram(const std::array<float, 4>& u_addcolor) { return make(kAdd, u_addcolor); }

// A sector of the hue circle is 60 degrees, so a `dH` of 120 moves the hue by 2 and turns red into
// green.
ShaderPtr hslShader(float dH, float dS, float dL) { return make(kHsl, {dH, dS, dL, 0}); }
