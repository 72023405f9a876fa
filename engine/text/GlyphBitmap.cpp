/*
 * Softens a letter by taking means along rows and columns, twice over, which comes close to a
 * Gaussian blur.
 */
#include "engine/text/GlyphBitmap.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {
namespace {

/// Replaces each pixel by the mean of its neighbours, `reach` to both sides, along rows (step 1) or columns.
std::vector<std::uint8_t> smear(const std::vector<std::uint8_t>& source, int lines, int lineStep, int length,
                                int step, int reach) {
  std::vector<std::uint8_t> result(source.size());
  for (int line = 0; line < lines; ++line) {
    const auto at = [&](int i) { return static_cast<std::size_t>(line * lineStep + i * step); };
    int sum = 0;
    // `sum` slides along the line: one pixel enters ahead, one leaves behind. Beyond the ends
    // counts as 0. With reach 1, 0 0 90 0 0 becomes 0 30 30 30 0.
    for (int i = -reach; i < length; ++i) {
      if (i + reach < length) sum += source[at(i + reach)];
      if (i > reach) sum -= source[at(i - reach - 1)];
      if (i >= 0) result[at(i)] = static_cast<std::uint8_t>(sum / (2 * reach + 1));
    }
  }
  return result;
}

}  // namespace

void GlyphBitmap::blur(float pixels) {
  if (coverage.empty()) return;
  const int reach = std::max(1, static_cast<int>(std::lround(pixels / 2)));
  // Each of the two passes spreads the letter by `reach`, so this much room loses nothing. A blur
  // of 4 has reach 2 and margin 4, and 10 x 12 pixels become 18 x 20.
  const int margin = 2 * reach;

  const int wide = width + 2 * margin;
  const int high = height + 2 * margin;
  std::vector<std::uint8_t> soft(static_cast<std::size_t>(wide) * high);
  for (int row = 0; row < height; ++row) {
    std::copy_n(coverage.begin() + row * width, width, soft.begin() + (row + margin) * wide + margin);
  }
  for (int pass = 0; pass < 2; ++pass) {
    soft = smear(soft, high, wide, wide, 1, reach);
    soft = smear(soft, wide, 1, high, wide, reach);
  }
  *this = {wide, high, left - margin, top + margin, std::move(soft)};
}

}  // namespace engine
