#pragma once

#include <unordered_map>
#include <vector>

#include "engine/text/GlyphBitmap.h"

struct FT_FaceRec_;

namespace engine {

/// How the pictures of a font's letters are made. All lengths are in pixels.
struct GlyphLook {
  float size = 0;
  float outline = 0;  ///< How far the letters grow on all sides.
  float blur = 0;

  bool operator==(const GlyphLook&) const = default;
};

/// One font file, with the fonts that stand in for letters it lacks. What no font has is shown as a box.
class Font {
 public:
  /// Without a face every letter is as wide as usual and none can be seen.
  Font(FT_FaceRec_* face, const std::vector<const Font*>& substitutes)
      : face_(face), substitutes_(substitutes) {}
  ~Font();
  Font(const Font&) = delete;
  Font& operator=(const Font&) = delete;

  /// How far the pen moves, for letters of size 1.
  float getAdvance(char32_t character) const;
  GlyphBitmap render(char32_t character, const GlyphLook& look) const;

 private:
  struct Letter {
    FT_FaceRec_* face = nullptr;
    unsigned index = 0;
    float advance = 0;
  };
  const Letter& find(char32_t character) const;
  Letter look(char32_t character) const;

  FT_FaceRec_* face_;
  const std::vector<const Font*>& substitutes_;
  mutable std::unordered_map<char32_t, Letter> letters_;
};

}  // namespace engine
