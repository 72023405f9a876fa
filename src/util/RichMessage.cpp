/*
 * Turns a message into a flat list of styled elements, which the label code can draw or
 * `parseContentToString` can join. The message's sequence of types is walked in order: prefix
 * types take their words from the message's fields, while the others run the content through the
 * bracket splitter, which yields words, emoji codes and parameter numbers. Looks come from one
 * table by type, which a colour given by the caller can override. Nothing is kept between calls.
 */
#include "util/RichMessage.h"

#include <algorithm>
#include <map>

#include "RichParams.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "lib/TimeEx.h"
#include "types/ChatType.h"
#include "ui/role/DhRank.h"
#include "util/common_util/Text.h"

using engine::Color;
using engine::formatText;

namespace {

using namespace E_CONTENT_TYPE;

constexpr Color kLink{117, 227, 106};
constexpr Color kInk{73, 54, 37};
constexpr Color kDark{54, 47, 37};
constexpr Color kSystem{161, 92, 60};

/// What isn't here is white, without an outline, and 26 large.
const std::map<int, ContentStyle> kStyles{
    {STRING, {{0, 0, 255}}},
    {GOTO, {kLink}},
    {ADD_FRIEND, {kLink}},
    {BATTLE_REVIEW_ID, {kLink}},
    {STRING_BLUE, {{53, 172, 255}}},
    {FISH_PIC, {{188, 93, 255}}},
    {STRING_RED, {{224, 57, 49}}},
    {GO_TO_ACT, {kLink}},
    {FRIEND_CHIP_WISH, {kLink}},
    {SLG_SPY_ID, {kLink}},
    {SLG_BAT_ID, {kLink}},
    {SLG_POS, {kLink}},
    {FORUM, {.color = kInk, .fontSize = 22}},
    {MARQUEE, {.fontSize = 24}},
    {Bubble1, {{123, 187, 0}}},
    {Bubble2, {{88, 181, 250}}},
    {Bubble3, {{188, 93, 255}}},
    {ZONE_CHAT, {kInk}},
    {TIME_FOR_CHAT, {kSystem}},
    {NAME_FOR_HUD, {.fontSize = 20}},
    {CHANNEL_FOR_HUD, {.color = {227, 194, 119}, .fontSize = 20}},
    {CONTENT_FOR_HUD, {.color = {243, 231, 207}, .fontSize = 20}},
    {CONTENT_FOR_CHAT, {{207, 190, 179}}},
    {CONTENT_FOR_PARTY, {.color = {57, 38, 18}, .fontSize = 20}},
    {RECORD_FOR_LEAGUE_MAIN, {{81, 66, 56}}},
    {RECORD_FOR_LEAGUE_INFO, {{96, 66, 52}}},
    {RECORD_FOR_PARTY, {{240, 215, 120}, kDark}},
    {TRAVEL_EVENT_DIALOG, {kInk}},
    {COMMENT, {{251, 236, 20}, Color{199, 0, 128}}},
    {COMMENT_NAME, {{}, kDark}},
    {CONTENT_FOR_BOW_SS, {.color = kInk, .fontSize = 22}},
    {CONTENT_TPM_BUBLLE, {.color = {108, 55, 15}, .fontSize = 20}},
};

// A channel without a name gives the empty text, so the element is still made but shows nothing.
std::string getChannelStrForHud(int channel) {
  static const std::map<int, const char*> kNames{{E_CHAT_CHANNEL::CN_WORLD, "chat_channel_name_world"},
                                                 {E_CHAT_CHANNEL::CN_LEAGUE, "chat_channel_name_league"},
                                                 {E_CHAT_CHANNEL::CN_SYSTEM, "chat_channel_name_system"}};
  const auto name = kNames.find(channel);
  return name == kNames.end() ? "" : formatText("【%s】 ", stringCfgCom.content(name->second));
}

// Decides which of the two parsers a type goes to. A type handled in `parsePrefix` has to be
// listed here as well, or it would show the content instead.
bool isPrefix(int type) {
  return type == CHANNEL_FOR_HUD || type == NAME_FOR_HUD || type == COMMENT_NAME || type == PLAYER_NAME ||
         type == VIP || type == TIME_FOR_CHAT;
}

/// Nothing when the message doesn't say what the prefix tells.
std::optional<RichElement> parsePrefix(const RichMessage& message, int type) {
  // A name is coloured by the sender's rank, so both the nick and the rank are needed for it.
  const bool hasSender = message.dh && message.nick;
  switch (type) {
    case CHANNEL_FOR_HUD:
      if (message.channel) return parseElementByType(type, getChannelStrForHud(*message.channel));
      break;
    case NAME_FOR_HUD:
    case COMMENT_NAME:
      // Messages of the system channel go without a sender's name even when they carry one.
      if (!hasSender || message.channel == E_CHAT_CHANNEL::CN_SYSTEM) break;
      return parseElementByType(type, "[" + *message.nick + "]:", DhRank::getDHNameColor(*message.dh));
    case PLAYER_NAME:
      // Comes before the check for a sender, as a system message needs neither nick nor rank.
      if (message.msg_type == E_MSG_TYPE::SYS) return parseElementByType(type, "系统", kSystem);
      if (!hasSender) break;
      return parseElementByType(type, *message.nick, DhRank::getDHNameColor(*message.dh, true));
    case VIP:
      // Level 0 stands for no level and shows nothing; level 3 shows "特权3级".
      if (message.vip_lv > 0) return parseElementByType(type, formatText("特权%s级", message.vip_lv));
      break;
    case TIME_FOR_CHAT:
      if (message.time) return parseElementByType(type, TimeEx::getHHMM(*message.time));
      break;
  }
  return {};
}

/// The parameter that a piece stands for. One that there isn't shows nothing.
std::vector<RichElement> parseNumbered(const RichMessage& message, const engine::Value& number, int type) {
  const double position = number.toReal();
  const auto count = static_cast<double>(message.param.size());
  // Positions count from 1. The range is checked while the number is still a double, so that a
  // huge one from the content is never cast to an index. With two parameters "[2]" takes
  // `param[1]`, and "[3]" shows nothing.
  if (position < 1 || position > count) return {};
  return parseParam(message.param[static_cast<std::size_t>(position) - 1], type);
}

void parseContent(const RichMessage& message, int type, std::vector<RichElement>& elements) {
  // Runs for every content type of the sequence, so a sequence with two of them repeats both this
  // mark and the content.
  if (message.msg_type == E_MSG_TYPE::VOICE) elements.push_back(parseElementByType(type, "[语音]"));
  for (const std::string& piece : splitEmojiToTable(message.content)) {
    const engine::Value number = engine::Value(piece).toNumber();
    // The test for a number comes before the one for an emoji, so it decides when a message has
    // parameters. Without any, digits stay words or an emoji's code. "Hi[1]" with one parameter
    // gives the word "Hi" and then that parameter's elements.
    if (!message.param.empty() && number.isNumber()) {
      for (RichElement& element : parseNumbered(message, number, type))
        elements.push_back(std::move(element));
    } else {
      elements.push_back(parseElementByType(checkIsEmoji(piece) ? static_cast<int>(EMOJI) : type, piece));
    }
  }
}

}  // namespace

std::vector<RichParam> richParamsOf(const engine::Value& list) {
  std::vector<RichParam> params;
  for (const engine::Value& entry : list.items()) {
    params.push_back({entry["type"].toNumber().toInt<int>(), entry["value"].items()});
  }
  return params;
}

ContentStyle contentStyleOf(int type) {
  const auto style = kStyles.find(type);
  return style == kStyles.end() ? ContentStyle() : style->second;
}

// Only the colour can be replaced; the outline and the font size stay those of the type.
RichElement parseElementByType(int type, std::string text, std::optional<Color> color) {
  const ContentStyle style = contentStyleOf(type);
  return {type, std::move(text), color.value_or(style.color), style.outline, style.fontSize};
}

std::vector<RichElement> parseContentToTable(const RichMessage& message) {
  std::vector<RichElement> elements;
  // An empty sequence means just the content, in the message's own style.
  const std::vector<int> usual{message.richtext_type};
  for (const int type : message.content_seq.empty() ? usual : message.content_seq) {
    if (!isPrefix(type)) {
      parseContent(message, type, elements);
    } else if (auto prefix = parsePrefix(message, type)) {
      elements.push_back(std::move(*prefix));
    }
  }
  return elements;
}

// An emoji appears as its bare code, so "a[012]" gives "a012".
std::string parseContentToString(const RichMessage& message) {
  std::string text;
  for (const RichElement& element : parseContentToTable(message)) text += element.content;
  return text;
}

std::vector<std::string> splitEmojiToTable(std::string_view text) {
  // Players can write the mark that stands for a bracket; it goes as brackets do.
  constexpr std::string_view kMark = "##";
  // Both brackets become the same mark, so one search finds every border: "a[012]b" turns into
  // "a##012##b" and then into "a", "012" and "b". Which side of a bracket a piece stood on is
  // lost, so later steps judge a piece by its text alone.
  std::string marked;
  for (const char letter : text) {
    if (letter == '[' || letter == ']') {
      marked += kMark;
    } else {
      marked += letter;
    }
  }
  std::vector<std::string> pieces;
  for (std::size_t start = 0; start < marked.size();) {
    // Without a further mark `find` gives npos, which is cut down to the end of the text. The next
    // start then lies beyond it and ends the loop.
    const std::size_t end = std::min(marked.find(kMark, start), marked.size());
    // Neighbouring marks leave an empty piece between them, which is dropped: "[][1]" gives only
    // "1".
    if (end > start) pieces.push_back(marked.substr(start, end - start));
    start = end + kMark.size();
  }
  return pieces;
}

// "012" is a code; "12" and "112" are not. Whether an emoji of that code exists isn't checked
// here.
bool checkIsEmoji(std::string_view piece) {
  const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
  return piece.size() == 3 && piece[0] == '0' && isDigit(piece[1]) && isDigit(piece[2]);
}

double getContentCharNum(std::string_view text) {
  double count = 0;
  for (const std::string& piece : splitEmojiToTable(text)) {
    // Brackets count for nothing, as the splitter has removed them. "[012]" adds 1, while "[2]" is
    // counted like the plain text "2".
    count += checkIsEmoji(piece) ? 1 : common_util::getCharNum(piece);
  }
  return count;
}
