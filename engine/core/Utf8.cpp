/*
 * Splits UTF-8 text into characters and measures, cuts and decodes them. The counting functions
 * walk over Characters, whose steps come from lengthOfFirst, so they agree on where a character
 * ends even in broken text.
 */
#include "engine/core/Utf8.h"

#include <algorithm>
#include <bit>

namespace engine {
namespace {

constexpr char32_t kReplacement = 0xFFFD;

bool continues(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

/// The length that the lead byte announces.
std::size_t announcedLength(char lead) {
  // The leading one bits give the length: 0xE4 is 11100100, so 3. ASCII has none and counts as 1,
  // as does a stray continuation byte.
  return static_cast<std::size_t>(std::clamp(std::countl_one(static_cast<unsigned char>(lead)), 1, 6));
}

// Counts bytes, so an accented Latin letter is two wide as well.
int widthOf(std::string_view character) { return character.size() > 1 ? 2 : 1; }

}  // namespace

std::size_t Characters::lengthOfFirst(std::string_view text) {
  if (text.empty()) return 0;
  // Never goes past the end of the text; the loop also stops early at a byte that doesn't continue
  // the character.
  const std::size_t most = std::min(announcedLength(text.front()), text.size());
  std::size_t length = 1;
  while (length < most && continues(text[length])) ++length;
  return length;
}

char32_t codePoint(std::string_view character) {
  if (character.empty()) return kReplacement;
  const auto lead = static_cast<unsigned char>(character.front());
  const std::size_t length = character.size();
  if (lead < 0x80) return lead;
  if (length == 1 || length > 4 || length != announcedLength(character.front())) return kReplacement;
  // Keeps the payload bits of the lead byte. For E4 B8 AD the mask is 0x0F, which leaves 4; with
  // 0x38 and 0x2D this makes 0x4E2D.
  char32_t code = lead & (0x7FU >> length);
  for (const char byte : character.substr(1)) code = code << 6 | (static_cast<unsigned char>(byte) & 0x3FU);
  // The smallest code that needs this length: a longer form than needed is broken text.
  constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isSurrogate = code >= 0xD800 && code < 0xE000;
  return code < kSmallest[length] || isSurrogate || code > 0x10FFFF ? kReplacement : code;
}

std::size_t utf8len(std::string_view text) {
  const Characters characters(text);
  return static_cast<std::size_t>(std::distance(characters.begin(), characters.end()));
}

std::size_t utf8AllToEnglishLen(std::string_view text) {
  std::size_t width = 0;
  for (const std::string_view character : Characters(text)) width += widthOf(character);
  return width;
}

std::string utf8sub(std::string_view text, int first, int width) {
  std::string part;
  for (const std::string_view character : Characters(text)) {
    // A start of 1 or less begins with the first character.
    if (--first > 0) continue;
    if (width <= 0) break;
    part += character;
    // With width 3, two Chinese characters are taken: 3, 1, -1.
    width -= widthOf(character);
  }
  return part;
}

}  // namespace engine
