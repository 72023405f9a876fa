/*
 * Packs the pictures of letters into large shared textures. A Sheet remembers where the letters of
 * one font and look are and has missing ones rendered and added to the last page. Room isn't given
 * back singly: endFrame drops everything at once, so sheets and pictures must not be kept beyond
 * it.
 */
#include "engine/text/GlyphCache.h"

#include <algorithm>
#include <cstdint>

namespace engine {
namespace {

constexpr int kPageSize = 2048;
constexpr std::size_t kMostPages = 2;

}  // namespace

const GlyphPicture& GlyphCache::Sheet::get(char32_t character) {
  const auto found = pictures_.find(character);
  if (found != pictures_.end()) return found->second;
  return pictures_.emplace(character, cache_.add(font_.render(character, look_))).first->second;
}

GlyphCache::Sheet& GlyphCache::getSheet(const Font& font, const GlyphLook& look) {
  const auto found = std::find_if(sheets_.begin(), sheets_.end(), [&](const auto& sheet) {
    return &sheet->font_ == &font && sheet->look_ == look;
  });
  if (found != sheets_.end()) return **found;
  return *sheets_.emplace_back(std::make_unique<Sheet>(*this, font, look));
}

void GlyphCache::endFrame() {
  // Within a frame there may be more pages, as pictures already handed out still need theirs.
  // Sheets go together with the pages because their pictures hold bare texture pointers.
  if (pages_.size() <= kMostPages) return;
  sheets_.clear();
  pages_.clear();
}

// Looks only at the last page: first for a row of this height with room, then for space below the
// lowest row, and else starts a page. The row is therefore always on the last page, where add
// takes its texture from.
GlyphCache::Row& GlyphCache::findRow(int width, int height) {
  if (!pages_.empty()) {
    auto& rows = pages_.back().rows;
    const auto open = std::find_if(rows.begin(), rows.end(), [&](const Row& row) {
      return row.height == height && row.width + width <= kPageSize;
    });
    if (open != rows.end()) return *open;
    const int top = rows.back().top + rows.back().height;
    if (top + height <= kPageSize) return rows.emplace_back(Row{top, height, 0});
  }
  pages_.push_back({std::make_shared<Texture>(kPageSize, kPageSize), {Row{0, height, 0}}});
  return pages_.back().rows.back();
}

GlyphPicture GlyphCache::add(const GlyphBitmap& bitmap) {
  // A clear edge of one pixel keeps neighbours apart when a text is drawn turned or scaled.
  const int width = bitmap.width + 2;
  const int height = bitmap.height + 2;
  if (bitmap.coverage.empty() || width > kPageSize || height > kPageSize) return {};
  constexpr int kHeightStep = 8;
  // Heights are rounded up to steps of 8, so 19 becomes 24 and letters of similar height share a
  // row.
  Row& row = findRow(width, (height + kHeightStep - 1) / kHeightStep * kHeightStep);
  // White throughout; only the fourth byte, alpha, carries the coverage.
  std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * height * 4, 255);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      const bool inside = x > 0 && y > 0 && x <= bitmap.width && y <= bitmap.height;
      pixels[static_cast<std::size_t>(y * width + x) * 4 + 3] =
          inside ? bitmap.coverage[static_cast<std::size_t>((y - 1) * bitmap.width + x - 1)] : 0;
    }
  }
  const TexturePtr& texture = pages_.back().texture;
  texture->update(row.width, row.top, width, height, std::move(pixels));
  // The last pair leads from the pen to the lower left corner, clear edge included: top 10 and
  // height 12 give -3.
  const GlyphPicture picture{
      texture.get(),
      {static_cast<float>(row.width), static_cast<float>(row.top), static_cast<float>(width),
       static_cast<float>(height)},
      {static_cast<float>(bitmap.left - 1), static_cast<float>(bitmap.top - bitmap.height - 1)}};
  row.width += width;
  return picture;
}

}  // namespace engine
