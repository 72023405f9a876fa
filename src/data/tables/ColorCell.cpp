/*
 * Makes a colour from a list of channel numbers, each clamped to 0 to 255, so that 300 becomes
 * 255.
 */
#include "data/tables/ColorCell.h"

#include <algorithm>

std::optional<engine::Color> colorOf(const engine::Value& cell) {
  if (cell.size() == 0) return std::nullopt;
  const auto channel = [&](int index) {
    return static_cast<std::uint8_t>(std::clamp<std::int64_t>(cell[index].toInt(), 0, 255));
  };
  return engine::Color{channel(0), channel(1), channel(2)};
}
