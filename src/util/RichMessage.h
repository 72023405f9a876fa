#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "types/ContentType.h"

/// One piece of a rich message: some words in one look, an emoji or a link.
struct RichElement {
  int type = E_CONTENT_TYPE::STRING;
  std::string content = {};  // the words, or an emoji's code
  engine::Color color = {};
  std::optional<engine::Color> outline = {};
  float fontSize = 26;
  engine::Callback callBack = {};  // what a tap does
  bool whole = false;              // stays in one line
};

/// What the content of a message names by number, "[2]" being the second one.
struct RichParam {
  int type = E_CONTENT_TYPE::STRING;
  std::vector<engine::Value> value = {};

  bool operator==(const RichParam&) const = default;
};
/// From a list of records {type, value}, as the server sends them.
std::vector<RichParam> richParamsOf(const engine::Value& list);

/// A message as players and the server write it. Its content can hold parameters, "[2]", and emojis, "[012]".
struct RichMessage {
  std::string content = {};
  int richtext_type = E_CONTENT_TYPE::STRING;  // the style of the content
  std::vector<RichParam> param = {};
  /// The parts in their order, prefixes and the content's type; usually only the latter.
  std::vector<int> content_seq = {};

  // What prefixes tell; parts whose data are missing are left out.
  std::optional<int> channel = {};
  std::optional<int> msg_type = {};
  std::optional<std::string> nick = {};
  std::optional<int> dh = {};  // the sender's rank
  int vip_lv = 0;
  std::optional<double> time = {};
};

/// How texts of an `E_CONTENT_TYPE` look.
struct ContentStyle {
  engine::Color color = {};
  std::optional<engine::Color> outline = {};
  float fontSize = 26;
};
ContentStyle contentStyleOf(int type);

/// An element in the style of its type, or with another colour.
RichElement parseElementByType(int type, std::string text, std::optional<engine::Color> color = {});
std::vector<RichElement> parseContentToTable(const RichMessage& message);
std::string parseContentToString(const RichMessage& message);

/// What stands between the brackets, and between them and the ends.
std::vector<std::string> splitEmojiToTable(std::string_view text);
/// Whether a piece is an emoji's code: a zero and two digits.
bool checkIsEmoji(std::string_view piece);
/// The length by which messages are limited: an emoji counts as one character.
double getContentCharNum(std::string_view text);
