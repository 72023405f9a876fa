/*
 * Opens a font at its first use and keeps it under its name and boldness, so the references given
 * out hold until this object goes. All fonts refer to the one list of defaults, which they search
 * for letters they lack.
 */
#include "engine/text/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <filesystem>
#include <string_view>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/text/Font.h"

namespace engine {
namespace {

/// A collection holds a face for each region; ours is the one for Simplified Chinese.
FT_Face openFace(FT_Library library, const std::string& file) {
  FT_Face face = nullptr;
  if (file.empty() || FT_New_Face(library, file.c_str(), 0, &face) != 0) return nullptr;
  const FT_Long count = face->num_faces;
  // Stops at the first face whose family name ends in " SC". If there is none, the last one that
  // could be opened remains.
  for (FT_Long i = 1; i < count && !std::string_view(face->family_name).ends_with(" SC"); ++i) {
    FT_Face next = nullptr;
    if (FT_New_Face(library, file.c_str(), i, &next) != 0) break;
    FT_Done_Face(face);
    face = next;
  }
  return face;
}

std::string boldForm(const std::string& path) {
  const std::filesystem::path file(path);
  return file.parent_path() / (file.stem().string() + "bold" + file.extension().string());
}

}  // namespace

Fonts::Fonts() {
  if (FT_Init_FreeType(&library_) != 0) throw Error("FreeType doesn't start");
}

Fonts::~Fonts() {
  // The fonts release their faces, which must happen before FT_Done_FreeType takes the library
  // away along with all faces left in it.
  fonts_.clear();
  FT_Done_FreeType(library_);
}

void Fonts::setDefaults(const std::vector<std::string>& paths) {
  defaultPath_ = paths.empty() ? "" : paths.front();
  defaults_.clear();
  for (const auto& path : paths) defaults_.push_back(&get(path));
}

const Font& Fonts::get(const std::string& path, bool bold) {
  const std::string& name = path.empty() ? defaultPath_ : path;
  auto& font = fonts_[{name, bold}];
  if (font) return *font;
  std::string file = bold ? files().getFullPath(boldForm(name)) : "";
  if (file.empty()) file = files().getFullPath(name);
  FT_Face face = openFace(library_, file);
  if (!face) printRelease("\"%s\" is no font", name);
  // A font without a face is kept too: its letters come from the defaults, and the log line
  // appears only once.
  font = std::make_unique<Font>(face, defaults_);
  return *font;
}

}  // namespace engine
