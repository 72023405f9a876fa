#pragma once

#include <cmath>
#include <cstdint>

/// Rounds up, but not for the noise in the last bits: 41900 × 1.1 is 46090.
inline double roundUp(double number) {
  constexpr double kNoise = 1e-6;
  return std::ceil(number - kNoise) + 0.0;  // never -0
}

/// An amount times so many ten-thousandths, rounded up: 25 × 17.6 are 440.
constexpr std::int64_t scaleUp(std::int64_t amount, std::int64_t tenThousandths) {
  return (amount * tenThousandths + 9999) / 10000;
}
