#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/text/TextStyle.h"

namespace engine {

/// A part of a text in a look of its own.
struct TextRun {
  std::string text;
  TextStyle style = {};
  Color color = {};
  Color outline = {};
  float outlineWidth = 0;
  bool underlined = false;
  /// Never wrapped inside, where a line can hold it.
  bool whole = false;
  /// Instead of letters, room for something else in the line, so many units wide.
  float gap = 0;
};

}  // namespace engine
