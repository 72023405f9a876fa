#pragma once

#include <cstdint>

/// The key of a row whose table is numbered by groups: 210103 is companion 2101 after three breakthroughs, in
/// groups of 100. Where the numbers come from outside, any will do: then there is no such row.
constexpr std::int64_t rowKey(std::int64_t group, int size, std::int64_t place) {
  return group * size + place;
}
