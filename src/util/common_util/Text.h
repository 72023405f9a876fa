#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"

/// What screens ask of texts; `engine/core/Utf8.h` counts and cuts them by characters.
namespace common_util {

bool isAscii(char byte);
/// The length by which mails and comments are limited: bytes, those of Chinese characters counting a third.
double getCharNum(std::string_view text);
/// The rule for names: no ASCII character, be it a space.
bool isChineseOnly(std::string_view text);
/// The characters one by one.
std::vector<std::string> stringSplitToTable(std::string_view text);
/// The characters from one position to another, both included, counting from 1.
std::string utf8substr(std::string_view text, int from, int to);
/// The pieces between separators, of which every character is one; empty pieces are left out.
std::vector<std::string> split_string(std::string_view text, std::string_view separators = ";");

/// The text with every `from` replaced. What comes in is taken as it stands.
std::string replaceAll(std::string text, std::string_view from, std::string_view to);

/// The room that a text takes in the game's font.
engine::Size getStringPXSize(std::string_view text, float fontSize = 24);

struct TextLine {
  std::string text;
  float width;
};
/// The text in lines of whole characters, the first of one width and all others of another; without that one
/// only the first line. A first line with no room for a character is left out, the others hold one at least.
std::vector<TextLine> stringSplitToTabWithMaxSize(std::string_view text, float fontSize, float firstWidth,
                                                  std::optional<float> followingWidth = {});
/// The part of the text that fits into a width.
TextLine stringSplitWithMaxSize(std::string_view text, float maxWidth, float fontSize);

/// The digest in upper-case digits, as signatures want it.
std::string md5(std::string_view text);

}  // namespace common_util
