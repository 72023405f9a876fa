/*
 * Counts, cuts, measures and rewrites UTF-8 texts. Counting looks at single bytes, while cutting
 * by position goes through whole characters. Line breaking takes the part that fits off the front
 * of the text and goes on with the rest.
 */
#include "util/common_util/Text.h"

#include <algorithm>
#include <cctype>

#include "engine/core/Crypto.h"
#include "engine/core/Utf8.h"
#include "engine/text/TextLayout.h"

namespace common_util {

// Where `char` is signed, the bytes of multi-byte characters are negative and would pass as below
// 128 without the cast.
bool isAscii(char byte) { return static_cast<unsigned char>(byte) < 128; }

double getCharNum(std::string_view text) {
  const auto ascii = std::count_if(text.begin(), text.end(), isAscii);
  // Two ASCII letters and one character of three bytes give 2 + 3 / 3 = 3.
  return static_cast<double>(ascii) + static_cast<double>(text.size() - static_cast<std::size_t>(ascii)) / 3;
}

bool isChineseOnly(std::string_view text) { return std::none_of(text.begin(), text.end(), isAscii); }

std::vector<std::string> stringSplitToTable(std::string_view text) {
  const engine::Characters characters(text);
  return {characters.begin(), characters.end()};
}

std::string utf8substr(std::string_view text, int from, int to) {
  std::string part;
  int position = 0;
  for (const std::string_view character : engine::Characters(text)) {
    // A `from` below 1 acts like 1, and a `to` past the end takes all that is left.
    if (++position > to) break;
    if (position >= from) part += character;
  }
  return part;
}

std::vector<std::string> split_string(std::string_view text, std::string_view separators) {
  std::vector<std::string> pieces;
  std::size_t start = text.find_first_not_of(separators);
  while (start != std::string_view::npos) {
    const std::size_t end = text.find_first_of(separators, start);
    // For the last piece `end` is npos: `substr` stops at the end of the text, and the next search
    // ends the loop.
    pieces.emplace_back(text.substr(start, end - start));
    start = text.find_first_not_of(separators, end);
  }
  return pieces;
}

std::string replaceAll(std::string text, std::string_view from, std::string_view to) {
  std::size_t at = 0;
  while ((at = text.find(from, at)) != std::string::npos) {
    text.replace(at, from.size(), to);
    // Steps over what was put in, so that replacing "a" by "aa" doesn't find its own result again.
    at += to.size();
  }
  return text;
}

engine::Size getStringPXSize(std::string_view text, float fontSize) {
  return engine::measureText(text, {.size = fontSize});
}

std::vector<TextLine> stringSplitToTabWithMaxSize(std::string_view text, float fontSize, float firstWidth,
                                                  std::optional<float> followingWidth) {
  std::vector<TextLine> lines{stringSplitWithMaxSize(text, firstWidth, fontSize)};
  text.remove_prefix(lines.front().text.size());
  // An empty text keeps its one empty line; only a line that had no room is dropped.
  if (lines.front().text.empty() && !text.empty()) lines.clear();
  while (followingWidth && !text.empty()) {
    TextLine line = stringSplitWithMaxSize(text, *followingWidth, fontSize);
    if (line.text.empty()) {
      // Takes one character even when it is too wide, as otherwise the text would never get
      // shorter and the loop never end.
      line.text = *engine::Characters(text).begin();
      line.width = getStringPXSize(line.text, fontSize).width;
    }
    text.remove_prefix(line.text.size());
    lines.push_back(std::move(line));
  }
  return lines;
}

TextLine stringSplitWithMaxSize(std::string_view text, float maxWidth, float fontSize) {
  const std::string_view part = engine::fittingPart(text, {.size = fontSize}, maxWidth);
  return {std::string(part), getStringPXSize(part, fontSize).width};
}

std::string md5(std::string_view text) {
  std::string digest = engine::md5(text);
  for (char& digit : digest) digit = static_cast<char>(std::toupper(static_cast<unsigned char>(digit)));
  return digest;
}

}  // namespace common_util
