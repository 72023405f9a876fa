#pragma once

#include <cstdint>
#include <random>

namespace engine {

/// The one source of chance, so that a run with a given seed repeats. Not for secrets.
class Random {
 public:
  explicit Random(std::uint64_t seed = std::random_device{}()) : source_(seed) {}

  void seed(std::uint64_t seed) { source_.seed(seed); }
  /// A real number from [low, high).
  double real(double low, double high) { return std::uniform_real_distribution<>(low, high)(source_); }
  /// A whole number from low to high, both included.
  std::int64_t whole(std::int64_t low, std::int64_t high) {
    return std::uniform_int_distribution<std::int64_t>(low, high)(source_);
  }

 private:
  std::mt19937_64 source_;
};

}  // namespace engine
