#pragma once

/// How an item of an activity stands, as the server counts.
namespace ActState {
enum Type {
  CanGet = 1,
  Got = 2,        // under way; a gift can be bought
  CanSubmit = 3,  // its reward can be taken
  Finish = 4,     // taken; a gift is sold out
};
}  // namespace ActState

/// Activities with rules of their own, rows of `ActivityConfig`.
namespace E_ACT_ID {
enum Type {
  LOGIN_DAYS = 8,
  GIFT_CODE = 9,
  NOTICE = 10,
  TOP_UP_LOTTERY = 13,
  MEALS = 14,
  DAILY_SIGN = 15,
  NEZHA_IS_COMING = 16,
  NEZHA_IS_FLYING = 21,
  INVESTMENT = 22,
  STAGE_AWARDS = 207,
  MORNING_MARKET = 214,
  LETTERS = 9001,
  FUND = 9003,
  LV_GIFTS = 9999,
};
}  // namespace E_ACT_ID

/// Items with rules of their own, rows of `ActivityContentConfig`.
namespace E_ACT_CONTENT {
enum Type {
  TOP_UP_LOTTERY = 1301,
  MEALS = 1401,
  PHONE = 6001,
  AGE = 7001,
  LOGIN_DAY = 8001,
  GIFT_CODE = 9001,
  LION_RECRUIT = 900501,
  ORACLE_RECRUIT = 900601,
};
}  // namespace E_ACT_CONTENT

/// What the player does for an item.
namespace E_ACT_CONTENT_TYPE {
enum Type {
  GOAL = 1,
  CODE = 2,
  LOGIN_DAYS = 3,
  LINK = 4,
  AGE = 5,
  PHONE = 6,
  COPY = 7,
  GROUP = 8,
  PAID_GIFT = 9,
  DAILY_GOAL = 11,
  LOTTERY = 12,
  CORNUCOPIA = 13,
  GIFT = 15,  // for what the player has in the game
  TOP_UP = 19,
  SURVEY = 21,
};
}  // namespace E_ACT_CONTENT_TYPE

/// How the page of an activity looks.
namespace E_ACT_VIEW_TYPE {
enum Type {
  LIST = 1,
  LIST_2 = 2,
  FUND = 3,
  SERIES = 4,
  GRID_FOR_DAILY_SIGN = 5,
  VIEW_FOR_PAGE = 6,
};
}  // namespace E_ACT_VIEW_TYPE
