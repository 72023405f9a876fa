#pragma once

#include <array>
#include <cmath>
#include <numbers>

/// Turns every hue by so many radians around the grey axis; red goes towards green, and greys stay. Each row
/// holds the same three numbers, one place further to the right than the row above.
inline std::array<std::array<float, 3>, 3> g_buildHMat(float angle) {
  const float rest = (1 - std::cos(angle)) / 3;
  const float side = std::sin(angle) / std::numbers::sqrt3_v<float>;
  const float a = std::cos(angle) + rest;
  const float b = rest + side;
  const float c = rest - side;
  return {{{a, b, c}, {c, a, b}, {b, c, a}}};
}
