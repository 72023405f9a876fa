#pragma once

#include <string_view>

namespace engine {

/// How a value goes from one key to the next.
enum class Curve {
  Even,  ///< At the same pace throughout.
  In,    ///< Ever faster.
  Out,   ///< Fast at first, then settling.
  Both,  ///< Slow at both ends.
  Hold,  ///< It stays, then jumps.
};

/// Curves by their names in files: "even", "in", "out", "both", "hold".
Curve curveNamed(std::string_view name, Curve otherwise);

/// The share of the way that is done after a share of the time, both from 0 to 1.
float applyCurve(Curve curve, float time);

}  // namespace engine
