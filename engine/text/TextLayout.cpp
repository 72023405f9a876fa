/*
 * Sets styled parts as lines of letters and measures them. `set` places letters from left to
 * right, ends lines at line feeds or where the width runs out, and then `stackLines` gives the
 * finished lines their heights and baselines. Lines and parts are index ranges over one list of
 * letters, each beginning where the one before ends, so whatever shortens that list must adjust
 * both, as `cut` does. The two free functions at the end measure a text without keeping a layout.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/core/Utf8.h"
#include "engine/text/Font.h"
#include "engine/text/Fonts.h"

namespace engine {
namespace {

/// Widths are sums of fractions; this much too wide still fits.
constexpr float kTolerance = 0.01F;

bool isOneOf(char32_t character, std::u32string_view marks) {
  return marks.find(character) != std::u32string_view::npos;
}

/// Control characters, joiners, marks of direction and of variants.
bool isInvisible(char32_t character) {
  return character < ' ' || (character >= 0x200B && character <= 0x200F) ||
         (character >= 0xFE00 && character <= 0xFE0F) || character == 0xFEFF;
}

bool endsNoLine(char32_t character) { return isOneOf(character, U"（《〈「『【〔“‘([{"); }

bool beginsNoLine(char32_t character) {
  return isOneOf(character, U"，。！？、；：）》〉」』】〕”’…—·～％,.!?;:)]}%");
}

bool isChinese(char32_t character) { return character >= 0x2E80 || isOneOf(character, U"“”‘’…—·"); }

// Blanks stay at the end of the line before: in "a  b" the only place is between the second blank
// and b. Two Latin letters never part here.
bool canWrapBetween(char32_t before, char32_t after) {
  if (before == ' ') return after != ' ';
  return (isChinese(before) || isChinese(after)) && after != ' ' && !endsNoLine(before) &&
         !beginsNoLine(after);
}

}  // namespace

// Together with the baseline this leaves 0.22 of the size free above Chinese characters (1.06 -
// 0.84) and below them (1.4 - 1.06 - 0.12).
float TextLayout::getLineHeight(const TextStyle& style) { return style.size * 1.4F + style.lineSpacing; }

// Chinese characters reach from 0.12 below the baseline to 0.84 above it: so they stand in the middle.
float TextLayout::getBaseline(const TextStyle& style) { return style.size * 1.06F; }

void TextLayout::set(std::span<const Part> parts, float greatestWidth) {
  letters_.clear();
  lines_.clear();
  partEnds_.clear();
  std::size_t wrap = 0;  // where the line can end
  float x = 0;
  for (const Part& part : parts) {
    const std::size_t start = letters_.size();
    for (const std::string_view bytes : Characters(part.text)) {
      const char32_t character = codePoint(bytes);
      if (character == '\n') {
        endLine(letters_.size());
        x = 0;
        continue;
      }
      if (isInvisible(character)) continue;
      // A whole part can be wrapped before its first letter, but places inside it aren't noted.
      const bool isWithin = part.whole && letters_.size() > start;
      if (!isWithin && !letters_.empty() && canWrapBetween(letters_.back().character, character)) {
        wrap = letters_.size();
      }
      const float advance = part.gap > 0 ? part.gap : part.font.getAdvance(character) * part.style.size;
      // Blanks may hang over the edge, as `endLine` leaves them out of the width. It is a loop
      // because the letters carried over may still leave too little room for the new one.
      while (greatestWidth > 0 && x + advance > greatestWidth + kTolerance && character != ' ') {
        const std::size_t begin = lines_.empty() ? 0 : lines_.back().end;
        // A letter wider than the line stands alone in it; without this the loop would never end.
        if (begin == letters_.size()) break;  // the line can't be shorter
        // The last place belongs to an earlier line, so the word is broken right before this
        // letter.
        if (wrap <= begin) wrap = letters_.size();
        endLine(wrap);
        // Carries the letters after the wrap to the new line. For "a cd" in a width of 12, with
        // letters 4 wide and a blank of 2, d would reach 14: c moves from 6 to 0 and d lands at 4.
        const float shift = wrap < letters_.size() ? letters_[wrap].left : x;
        for (std::size_t i = wrap; i < letters_.size(); ++i) {
          letters_[i].left -= shift;
          letters_[i].right -= shift;
        }
        x -= shift;
      }
      // Letter spacing comes after the right edge, so it doesn't widen a line at its end.
      letters_.push_back({character, x, x + advance});
      x += advance + part.style.letterSpacing;
    }
    partEnds_.push_back(letters_.size());
  }
  const bool isEmpty = std::all_of(parts.begin(), parts.end(), [](const Part& p) { return p.text.empty(); });
  // A text ending in a line feed gets an empty last line.
  if (!isEmpty) endLine(letters_.size());
  stackLines(parts);
}

void TextLayout::cut(std::span<const Part> parts, float greatestWidth) {
  constexpr char32_t kDots = U'…';
  if (lines_.size() != 1 || size_.width <= greatestWidth + kTolerance) return;
  float dots = 0;
  std::size_t last = letters_.size();  // whose place the dots take
  do {
    --last;
    // The first part that ends after this letter is the one that holds it; the dots take its font
    // and size.
    const auto part = std::ranges::upper_bound(partEnds_, last) - partEnds_.begin();
    const Part& around = parts[static_cast<std::size_t>(part)];
    dots = around.font.getAdvance(kDots) * around.style.size;
  } while (last > 0 && letters_[last].left + dots > greatestWidth);
  // With letters and dots 10 wide each, five letters cut at 35 become two letters and the dots, 30
  // wide. If nothing fits, the dots stand alone.
  letters_.resize(last + 1);
  letters_[last] = {kDots, letters_[last].left, letters_[last].left + dots};
  // Parts behind the cut become empty ranges, so callers can still go through them by index.
  for (std::size_t& end : partEnds_) end = std::min(end, letters_.size());
  lines_.front().end = letters_.size();
  lines_.front().width = size_.width = letters_[last].right;
}

void TextLayout::stackLines(std::span<const Part> parts) {
  size_ = {};
  float top = 0;
  std::size_t first = 0;
  for (Line& line : lines_) {
    while (first + 1 < parts.size() && partEnds_[first] <= line.begin) ++first;
    float spacing = 0;
    float ascent = 0;
    for (std::size_t i = first; i < parts.size(); ++i) {
      if (i > first && partEnds_[i - 1] >= line.end) break;
      const TextStyle& style = parts[i].style;
      // Starts from the first part's own spacing rather than 0, so that a negative one takes
      // effect.
      spacing = i > first ? std::max(spacing, style.lineSpacing) : style.lineSpacing;
      ascent = std::max(ascent, getBaseline(style));
      line.height = std::max(line.height, getLineHeight(style) - style.lineSpacing);
    }
    line.top = top;
    line.baseline = top + ascent;
    size_.width = std::max(size_.width, line.width);
    size_.height = top + line.height;
    // Spacing goes between lines only. Two lines of size 24 with a spacing of 4 have tops at 0 and
    // 37.6 and a height of 71.2.
    top = size_.height + spacing;
  }
}

void TextLayout::endLine(std::size_t end) {
  const std::size_t begin = lines_.empty() ? 0 : lines_.back().end;
  std::size_t inked = end;
  while (inked > begin && letters_[inked - 1].character == ' ') --inked;
  lines_.push_back({begin, end, inked > begin ? letters_[inked - 1].right : 0});
}

Size measureText(std::string_view text, const TextStyle& style, float greatestWidth) {
  TextLayout layout;
  layout.set(text, fonts().get(style.font, style.bold), style, greatestWidth);
  return layout.getSize();
}

// Spacing is taken off after the check, so the last character needs none: a width of 22 holds two
// characters of 10 with a spacing of 2. Whole characters are counted in bytes, so none is split.
std::string_view fittingPart(std::string_view text, const TextStyle& style, float width) {
  const Font& font = fonts().get(style.font, style.bold);
  std::size_t length = 0;
  for (const std::string_view character : Characters(text)) {
    width -= font.getAdvance(codePoint(character)) * style.size;
    if (width < -kTolerance) break;
    width -= style.letterSpacing;
    length += character.size();
  }
  return text.substr(0, length);
}

}  // namespace engine
