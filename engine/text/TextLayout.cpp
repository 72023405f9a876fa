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

bool canWrapBetween(char32_t before, char32_t after) {
  if (before == ' ') return after != ' ';
  return (isChinese(before) || isChinese(after)) && after != ' ' && !endsNoLine(before) &&
         !beginsNoLine(after);
}

}  // namespace

float TextLayout::getLineHeight(const TextStyle& style) { return style.size * 1.4F + style.lineSpacing; }

// Chinese characters reach from 0.12 below the baseline to 0.84 above it: so they stand in the middle.
float TextLayout::getBaseline(const TextStyle& style) { return style.size * 1.06F; }

void TextLayout::set(std::string_view text, const Font& font, const TextStyle& style, float greatestWidth) {
  letters_.clear();
  lines_.clear();
  std::size_t wrap = 0;  // where the line can end
  float x = 0;
  for (const std::string_view bytes : Characters(text)) {
    const char32_t character = codePoint(bytes);
    if (character == '\n') {
      endLine(letters_.size());
      x = 0;
      continue;
    }
    if (isInvisible(character)) continue;
    if (!letters_.empty() && canWrapBetween(letters_.back().character, character)) wrap = letters_.size();
    const float advance = font.getAdvance(character) * style.size;
    while (greatestWidth > 0 && x + advance > greatestWidth + kTolerance && character != ' ') {
      const std::size_t begin = lines_.empty() ? 0 : lines_.back().end;
      if (begin == letters_.size()) break;  // the line can't be shorter
      if (wrap <= begin) wrap = letters_.size();
      endLine(wrap);
      const float shift = wrap < letters_.size() ? letters_[wrap].left : x;
      for (std::size_t i = wrap; i < letters_.size(); ++i) {
        letters_[i].left -= shift;
        letters_[i].right -= shift;
      }
      x -= shift;
    }
    letters_.push_back({character, x, x + advance});
    x += advance + style.letterSpacing;
  }
  if (!text.empty()) endLine(letters_.size());

  size_ = {};
  for (const Line& line : lines_) size_.width = std::max(size_.width, line.width);
  if (!lines_.empty()) {
    size_.height = static_cast<float>(lines_.size()) * getLineHeight(style) - style.lineSpacing;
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
