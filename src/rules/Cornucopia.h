#pragma once

#include <cstdint>
#include <optional>

/// What is thrown in comes back multiplied, a few times for each player.
namespace cornucopia {

struct Cast {
  std::int64_t vip = 0;  // the level that it asks for
  std::int64_t cost = 0;
};
std::int64_t countCasts(std::int64_t activity);
/// Each cast is dearer than the last. Nothing once none is left.
std::optional<Cast> nextCast(std::int64_t activity, std::int64_t left);
/// What comes back, multiplied by so many ten-thousandths: a whole number, rounded up.
constexpr std::int64_t gainOf(std::int64_t cost, std::int64_t tenThousandths) {
  return (cost * tenThousandths + 9999) / 10000;
}

}  // namespace cornucopia
