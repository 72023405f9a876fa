/*
 * Finds and draws single letters with FreeType. look searches the font and its substitutes, find
 * remembers the result, and both getAdvance and render go by it, so that a letter's width and
 * picture come from the same face.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <cmath>

namespace engine {
namespace {

/// FreeType counts in 64ths of a pixel.
FT_Long in64ths(float pixels) { return std::lround(pixels * 64); }

/// What a letter takes where no font can tell: half a square, Chinese characters a whole one.
float usualAdvance(char32_t character) { return character < 0x2E80 ? 0.5F : 1; }

// Replaces the glyph by its filled outer border, which makes the letter larger on all sides. If
// that fails, the glyph stays as it was.
void grow(FT_Glyph& glyph, float pixels) {
  FT_Stroker stroker = nullptr;
  if (FT_Stroker_New(glyph->library, &stroker) != 0) return;
  FT_Stroker_Set(stroker, in64ths(pixels), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
  FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
  FT_Stroker_Done(stroker);
}

GlyphBitmap copy(const FT_BitmapGlyphRec_& glyph) {
  const FT_Bitmap& source = glyph.bitmap;
  GlyphBitmap bitmap{
      static_cast<int>(source.width), static_cast<int>(source.rows), glyph.left, glyph.top, {}};
  bitmap.coverage.reserve(static_cast<std::size_t>(source.width) * source.rows);
  for (unsigned row = 0; row < source.rows; ++row) {
    // A row in FreeType's buffer may be longer than the picture is wide, so rows are found by
    // `pitch` and copied by `width`.
    const unsigned char* begin = source.buffer + static_cast<std::ptrdiff_t>(row) * source.pitch;
    bitmap.coverage.insert(bitmap.coverage.end(), begin, begin + source.width);
  }
  return bitmap;
}

}  // namespace

Font::~Font() {
  if (face_) FT_Done_Face(face_);
}

Font::Letter Font::look(char32_t character) const {
  std::vector<const Font*> fonts{this};
  fonts.insert(fonts.end(), substitutes_.begin(), substitutes_.end());
  // All fonts are asked for the character itself before any is asked for a replacement sign.
  for (const char32_t tried : {character, U'\uFFFD', U'□'}) {
    for (const Font* font : fonts) {
      FT_Face face = font->face_;
      const FT_UInt index = face ? FT_Get_Char_Index(face, tried) : 0;
      // Index 0 is FreeType's sign for a missing letter. Unscaled metrics are in font units: 500
      // of 1000 per em give an advance of 0.5.
      if (index == 0 || FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE) != 0) continue;
      const auto advance = static_cast<float>(face->glyph->metrics.horiAdvance);
      return {face, index, advance / static_cast<float>(face->units_per_EM)};
    }
  }
  return {nullptr, 0, usualAdvance(character)};
}

// A remembered letter isn't looked up again, even if the substitutes change later. References stay
// valid, as the map doesn't move its elements.
const Font::Letter& Font::find(char32_t character) const {
  const auto found = letters_.find(character);
  return found != letters_.end() ? found->second : letters_.emplace(character, look(character)).first->second;
}

float Font::getAdvance(char32_t character) const { return find(character).advance; }

GlyphBitmap Font::render(char32_t character, const GlyphLook& look) const {
  const Letter& letter = find(character);
  if (!letter.face || look.size <= 0) return {};
  FT_Glyph glyph = nullptr;
  // At 72 dots per inch a point is a pixel. The size belongs to the face, which all looks share,
  // so it is set each time.
  if (FT_Set_Char_Size(letter.face, 0, in64ths(look.size), 72, 72) != 0 ||
      FT_Load_Glyph(letter.face, letter.index, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
      FT_Get_Glyph(letter.face->glyph, &glyph) != 0) {
    return {};
  }
  if (look.outline > 0) grow(glyph, look.outline);
  GlyphBitmap bitmap;
  // On success the outline is freed and `glyph` is the bitmap; FT_Done_Glyph below releases
  // whichever is left.
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
    bitmap = copy(*reinterpret_cast<FT_BitmapGlyph>(glyph));
  }
  FT_Done_Glyph(glyph);
  if (look.blur > 0) bitmap.blur(look.blur);
  return bitmap;
}

}  // namespace engine
