#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"
#include "engine/text/Font.h"

namespace engine {

/// Where the picture of a letter lies, and where it is drawn from the pen; all in pixels.
struct GlyphPicture {
  Texture* texture = nullptr;  ///< None for letters without ink.
  Rect area;
  Vec2 offset;
};

/// The letters of all texts, drawn once and kept in pages that the texts share.
class GlyphCache {
 public:
  /// The letters of one font in one look.
  class Sheet {
   public:
    Sheet(GlyphCache& cache, const Font& font, const GlyphLook& look)
        : cache_(cache), font_(font), look_(look) {}
    const GlyphPicture& get(char32_t character);

   private:
    friend class GlyphCache;
    GlyphCache& cache_;
    const Font& font_;
    GlyphLook look_;
    std::unordered_map<char32_t, GlyphPicture> pictures_;
  };

  /// Valid until the end of the frame.
  Sheet& getSheet(const Font& font, const GlyphLook& look);
  /// Starts anew once the pages have become too many; what is still shown comes back by itself.
  void endFrame();

 private:
  /// Pictures stand in rows, each for one height.
  struct Row {
    int top;
    int height;
    int width;
  };
  struct Page {
    TexturePtr texture;
    std::vector<Row> rows;
  };
  Row& findRow(int width, int height);
  GlyphPicture add(const GlyphBitmap& bitmap);

  std::vector<std::unique_ptr<Sheet>> sheets_;
  std::vector<Page> pages_;
};

}  // namespace engine
