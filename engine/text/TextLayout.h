#pragma once

#include <cstddef>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/text/TextStyle.h"

namespace engine {

class Font;

/// A text set in lines. Chinese text may wrap between any two characters, but no line begins with a closing
/// mark or ends with an opening one; Latin words and numbers stay whole where a line can hold them.
class TextLayout {
 public:
  struct Letter {
    char32_t character;
    float left;
    float right;
  };
  struct Line {
    std::size_t begin;  ///< Among the letters.
    std::size_t end;
    float width;    ///< Without the blanks at its end.
    float top = 0;  ///< Down from the upper edge of the text.
    float height = 0;
    float baseline = 0;  ///< Where its letters stand, down from the upper edge of the text.
  };
  /// What stands in one style.
  struct Part {
    std::string_view text;
    const Font& font;
    const TextStyle& style;
    bool whole = false;  ///< Not wrapped inside, where a line can hold it.
    float gap = 0;       ///< The width of every letter, in place of the font's.
  };

  /// A greatest width of 0 wraps nowhere but at line feeds.
  void set(std::string_view text, const Font& font, const TextStyle& style, float greatestWidth = 0) {
    const Part whole{text, font, style};
    set({&whole, 1}, greatestWidth);
  }
  void set(std::span<const Part> parts, float greatestWidth);
  /// Lets a single line that is wider end in dots. The parts are those of `set`.
  void cut(std::span<const Part> parts, float greatestWidth);

  const std::vector<Letter>& getLetters() const { return letters_; }
  const std::vector<Line>& getLines() const { return lines_; }
  /// For each part, which letter comes after it.
  const std::vector<std::size_t>& getPartEnds() const { return partEnds_; }
  /// As wide as the widest line; an empty text takes no room.
  Size getSize() const { return size_; }

  /// From one line to the next.
  static float getLineHeight(const TextStyle& style);
  /// From the upper edge of a line down to where its letters stand.
  static float getBaseline(const TextStyle& style);

 private:
  void endLine(std::size_t end);
  void stackLines(std::span<const Part> parts);

  std::vector<Letter> letters_;
  std::vector<std::size_t> partEnds_;
  std::vector<Line> lines_;
  Size size_;
};

/// The room that a text takes, wrapped at a width where one is given.
Size measureText(std::string_view text, const TextStyle& style, float greatestWidth = 0);
/// The longest beginning of the text that a line of this width holds.
std::string_view fittingPart(std::string_view text, const TextStyle& style, float width);

}  // namespace engine
