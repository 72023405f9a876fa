#pragma once

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/text/GlyphCache.h"

struct FT_LibraryRec_;

namespace engine {

class Font;

/// All fonts in use, and the pictures of their letters.
class Fonts {
 public:
  Fonts();
  ~Fonts();

  /// To be set before the first text: the font of texts that name none, and after it those that help out
  /// where a font lacks a letter.
  void setDefaults(const std::vector<std::string>& paths);
  /// The bold form of "name.ttf" is the file "namebold.ttf" beside it; a font without one stays as it is.
  /// What can't be read gives the default font and a log line.
  const Font& get(const std::string& path, bool bold = false);

  GlyphCache& glyphs() { return glyphs_; }

 private:
  FT_LibraryRec_* library_ = nullptr;
  std::string defaultPath_;
  std::vector<const Font*> defaults_;
  std::map<std::pair<std::string, bool>, std::unique_ptr<Font>> fonts_;
  GlyphCache glyphs_;
};

}  // namespace engine
