/*
 * Turns a share of time into a share of the way. The three bent curves are worked out into tables
 * on first use, and later calls only interpolate between two entries.
 */
#include "engine/anim/Curve.h"

#include <algorithm>
#include <array>
#include <cstddef>

namespace engine {
namespace {

// The tables have two entries more than steps: one for time 1 itself, and a spare behind it that
// lookUp reads when time is exactly 1.
constexpr std::size_t kSteps = 32;
using Table = std::array<float, kSteps + 2>;

/// The inner points of a Bézier curve from (0, 0) to (1, 1), time across and way up.
struct Points {
  float x1, y1, x2, y2;
};

/// The way done at even steps of time. Curves rise steadily in time, so halving finds each place.
Table tableOf(const Points& p) {
  // One coordinate of the curve at t. The start point is 0 and adds nothing; the end point is 1
  // and leaves t cubed.
  const auto along = [](float a, float b, float t) {
    const float rest = 1 - t;
    return 3 * rest * rest * t * a + 3 * rest * t * t * b + t * t * t;
  };
  Table table{};
  for (std::size_t i = 0; i < table.size(); ++i) {
    const float time = std::min(1.0F, static_cast<float>(i) / kSteps);
    float low = 0;
    float high = 1;
    // Twenty halvings narrow the place to about a millionth.
    for (int halving = 0; halving < 20; ++halving) {
      const float middle = (low + high) / 2;
      (along(p.x1, p.x2, middle) < time ? low : high) = middle;
    }
    table[i] = along(p.y1, p.y2, high);
  }
  return table;
}

float lookUp(const Table& table, float time) {
  // A time of 0.51 gives place 16.32: entry 16 plus 0.32 of the step to entry 17.
  const float place = time * kSteps;
  const auto index = static_cast<std::size_t>(place);
  return table[index] + (table[index + 1] - table[index]) * (place - static_cast<float>(index));
}

}  // namespace

Curve curveNamed(std::string_view name, Curve otherwise) {
  if (name == "even") return Curve::Even;
  if (name == "in") return Curve::In;
  if (name == "out") return Curve::Out;
  if (name == "both") return Curve::Both;
  if (name == "hold") return Curve::Hold;
  return otherwise;
}

float applyCurve(Curve curve, float time) {
  static const Table in = tableOf({0.6F, 0, 0.85F, 0.5F});
  static const Table out = tableOf({0.2F, 0.65F, 0.4F, 1});
  static const Table both = tableOf({0.4F, 0, 0.6F, 1});
  // Keeps the index within the table, whatever time the caller passes.
  time = std::clamp(time, 0.0F, 1.0F);
  switch (curve) {
    case Curve::Even:
      return time;
    case Curve::In:
      return lookUp(in, time);
    case Curve::Out:
      return lookUp(out, time);
    case Curve::Both:
      return lookUp(both, time);
    case Curve::Hold:
      return time < 1 ? 0.0F : 1.0F;
  }
  return time;
}

}  // namespace engine
