#pragma once

#include <cstdint>
#include <vector>

namespace engine {

/// The picture of one letter: how much of each pixel it covers, rows from the top.
struct GlyphBitmap {
  int width = 0;
  int height = 0;
  int left = 0;  ///< From the pen to the left edge.
  int top = 0;   ///< From the baseline up to the upper edge.
  std::vector<std::uint8_t> coverage;

  /// Makes it soft, and larger by what then lies around it.
  void blur(float pixels);
};

}  // namespace engine
