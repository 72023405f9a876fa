#pragma once

/// What a piece of a rich message is: a parameter, a prefix or a text in the style of its place.
namespace E_CONTENT_TYPE {
enum Type {
  // Parameters.
  PLAYER_NAME = 1,  // also a prefix
  STRING = 2,       // the usual style as well
  GOTO = 3,
  TOOL = 4,
  ADD_FRIEND = 5,
  ATTENDANT_ID = 6,
  ATTENDANT_BREACH = 7,
  VOICE_URL = 8,
  TOOL_NAME_NUM = 9,
  ASSETS = 10,
  BATTLE_REVIEW_ID = 11,
  ATTR_LIST = 12,
  DELETE_FRIEND = 13,
  TALISMAN = 14,
  STRING_BLUE = 15,
  FISH_PIC = 16,
  STRING_RED = 17,
  GO_TO_ACT = 18,
  FRIEND_CHIP_WISH = 19,
  ATTENDANT_RARITY = 20,
  SLG_SPY_ID = 21,
  SLG_BAT_ID = 22,
  EQUIP = 23,
  SLG_POS = 24,
  LEAGUE_GIFT = 25,
  Bubble1 = 82,
  Bubble2 = 83,
  Bubble3 = 84,
  VOICE = 1000,  // the length of a voice message
  // Prefixes.
  TIME_FOR_CHAT = 95,
  VIP = 96,
  NAME_FOR_HUD = 97,
  CHANNEL_FOR_HUD = 99,
  COMMENT_NAME = 502,
  // Texts.
  FORUM = 80,
  MARQUEE = 81,
  ZONE_CHAT = 85,
  TITLE_FOR_CHAT = 98,
  CONTENT_FOR_HUD = 100,
  CONTENT_FOR_CHAT = 200,
  CONTENT_FOR_PARTY = 300,
  RECORD_FOR_LEAGUE_MAIN = 301,
  RECORD_FOR_LEAGUE_INFO = 302,
  RECORD_FOR_PARTY = 303,
  TRAVEL_EVENT_DIALOG = 401,
  COMMENT = 501,
  FLOWER = 501,
  CONTENT_FOR_BOW_SS = 601,
  CONTENT_TPM_BUBLLE = 701,
  EMOJI = 999,
};
}  // namespace E_CONTENT_TYPE

/// The room that an emoji takes, in texts and where it is chosen.
inline constexpr float G_EMOJI_WIDTH = 50;
