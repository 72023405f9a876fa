#pragma once

#include <string>

namespace engine {

/// Everything that decides how much room a text takes.
struct TextStyle {
  std::string font = {};  ///< The path of a font file; empty is the default font.
  float size = 24;
  bool bold = false;
  float letterSpacing = 0;
  float lineSpacing = 0;

  bool operator==(const TextStyle&) const = default;
};

}  // namespace engine
