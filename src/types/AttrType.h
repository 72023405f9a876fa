#pragma once

/// A reward, cost or condition is a triple {type, subtype, number}: {7, 10001, 2} is two of item 10001. The
/// type says what the subtype means.
namespace E_ROLE_ATTR_TYPE {
enum Type {
  ASSETS = 1,  // currency
  FIGHT = 2,   // fight attribute
  INTERIOR = 3,
  ATTENDANT_BASE_ATTR = 4,
  ATTENDANT_APTI_ATTR = 5,
  PLAYER = 6,     // player attribute or progress
  TOOL = 7,       // item
  ATTENDANT = 8,  // companion
  RECOVER = 9,    // regenerating value
  FISH = 10,
  OTHER = 11,
  OTHER_2 = 12,
  LEAGUE_GIFT = 13,
  TALISMAN = 16,
  EQUIP = 17,
  RESOURCE = 20,              // home-city resource
  BUILDING = 21,              // building level
  SLG_TECH = 22,              // technology level
  ATTENDANT_ALL_LVL = 101,    // sum of companion levels
  ATTENDANT_ALL_STAR = 102,   // sum of companion stars
  ATTENDANT_TUPO = 103,       // companions with a breakthrough level
  ATTENDANT_LVL_COUNT = 104,  // companions with a level
};
}  // namespace E_ROLE_ATTR_TYPE

/// Subtypes of ASSETS.
namespace E_CURRENCY_ATTR {
enum Type {
  GOLD = 0,
  SILVER = 1,
  SEYEN = 2,
  ACHIEVE = 3,
  SPIRIT_STONE = 4,
  BOW_SCORE = 5,
  FIRE_SPIRIT = 6,
  LEAF = 7,
  FETTER = 8,
  BOW_SS_SCORE = 9,
  DIAMOND = 10,
  GOLD_AND_DIAMOND = 11,
  TALISMAN_XINCHEN = 12,
  SPIRIT_CRYSTAL = 13,
  ASSESTS_14 = 14,
  ASSESTS_15 = 15,
  ASSESTS_16 = 16,
  ASSESTS_17 = 17,
  ASSESTS_18 = 18,
  ASSESTS_19 = 19,
  ASSESTS_20 = 20,
};
}  // namespace E_CURRENCY_ATTR

/// Subtypes of FIGHT. Two pairs of names share a value.
namespace E_FIGHT_ATTR {
enum Type {
  HP = 0,
  ATK = 1,
  DEF = 2,
  MDF = 3,
  CALC_POWER_MAX = 3,
  UPPER_HAND = 4,
  CRTICAL_RATE = 5,
  CRIT_DAM = 6,
  ATTR_P_CRIT = 7,
  BLOCK_RATE = 8,
  MAX_HP = 8,
  DODGE_RATE = 9,
  ATTR_P_BLOCK_RATE = 10,
  HIT = 11,
  RAGE = 12,
  DAM_LEVEL = 13,
  RESIST_LEVEL = 14,
};
}  // namespace E_FIGHT_ATTR

namespace E_INTERIOR_ATTR {
enum Type {
  POINT = 0,
  SPRITE = 1,
  DEMON = 2,
  GHOST = 3,
  MONSTER = 4,
};
}  // namespace E_INTERIOR_ATTR

namespace E_ATTENDANT_ATTR {
enum Type {
  HP = 0,
  ATK = 1,
  DEF = 2,
  MDF = 3,
};
}  // namespace E_ATTENDANT_ATTR

/// Subtypes of PLAYER that name progress.
namespace E_ROLE_ATTR {
enum Type {
  VIP = 0,
  VIP_EXP = 1,
  DUP_PROCESS = 2,
  TASK_ID = 3,
  story_id = 4,
  guide_id = 5,
};
}  // namespace E_ROLE_ATTR

/// Further subtypes of PLAYER, also the base attributes of companions.
namespace E_BASE_ATTR {
enum Type {
  LV = 100,
  EXP = 101,
  POWER = 102,
  DH_ID = 103,
  DH_EXP = 104,
  SKILL_ID = 105,
};
}  // namespace E_BASE_ATTR

namespace E_ATTENDANT {
enum Type {
  BREACH = 0,
  STAR = 1,
};
}  // namespace E_ATTENDANT

/// Subtypes of RECOVER.
namespace E_ROLE_RECOVER_ATTR {
enum Type {
  VIT = 0,
  BOW_TIMES = 1,
  MANA = 2,
  LEAF = 3,
  BOS_SS_TIMES = 4,
  GHOST_DUP_TIMES = 5,
  FATIGUE = 8,
};
}  // namespace E_ROLE_RECOVER_ATTR

/// Subtypes of FISH.
namespace E_FISH_ATTR {
enum Type {
  PIC = 0,
  FURNITURE = 1,
};
}  // namespace E_FISH_ATTR

/// Subtypes of OTHER.
namespace E_OTHER_ATTR {
enum Type {
  LEAGUE_DONATE = 0,
  LEAGUE_TOTAL_DONATE = 1,
  LEAGUE_HEAT = 2,
  BALLON_SCORE = 3,
  FISHING_SCORE = 4,
};
}  // namespace E_OTHER_ATTR

namespace E_BUILDING_SOURCE {
enum Type {
  SPRING = 1,
  LEAF = 2,
  GRASS = 3,
  CRYSTAL = 4,
};
}  // namespace E_BUILDING_SOURCE

/// Kinds of buildings in the home city, the subtypes of BUILDING.
namespace E_BUILDING_TYPE {
enum Type {
  DONGFU = 1,
  TIEJIANGPU = 2,  // blacksmith
  CANGKU = 3,
  SPRING = 4,
  TREE = 5,
  GRASS = 6,
  ZIJING = 7,
  DESKTOP = 8,
  JULINGTAI = 9,
};
}  // namespace E_BUILDING_TYPE

/// Why something was gained or lost.
namespace E_SOURCE {
enum Type {
  INIT = 0,
  PRAY = 1,
  SHOW_ITEM = 2,
  GM = 3,
  USE_IETM = 4,
  SOURCE_NOT_SHOW = 5,
  RECURIT = 6,
  TASK = 7,
  CHANGR_FATE = 8,
  ATLAS = 9,
  DUP_HAND = 10,
  DUP_BOX = 11,
  PELLET = 12,
  ACK_DUP = 13,
  FURNACE = 14,
  BUY_CHIP = 15,
  LB_EXCHANGE = 16,
  POINT_BOX = 17,
  SHOP_BUY = 18,
  SHOP_REFESH = 19,
  PAY = 20,
  ACH_AWARD = 21,
  EXTRACT_MAIL = 22,
  VIP_GIFT = 23,
  CHIP_COMPOSE = 24,
  TRAVEL = 25,
  TRAVEL_BOX = 26,
  ACK_ELI_DUP = 27,
  TRAVEL_DICE = 28,
  ATT_BREACH = 29,
  TRAVEL_APPOINT = 30,
  BOW_BATTLE = 32,
  SOURCE_RECOVER = 33,
  ATTENDANT_UPGRADE = 34,
  ACTIVITY_AWARD = 36,
  PRVLG = 37,
  SOURCE_ACTIVITY_LOGIN = 38,
  FISH_PACKAGE = 53,
  BOSS_KILL = 59,
  BOSS = 60,
  DRAW_CARD = 61,
  ACK_HARD_DUP = 62,
  RMB_GIFT = 69,
  QUICK_FIGHT = 70,
  INTERACTION_EVENT = 71,
  TALISMAN_DECOMPOSE = 74,
  TALISMAN_REBORD = 75,
  LOTTERY = 76,
  BOW_SS = 77,
  LOTTERY_ACT = 78,
  DAILY_DUNGEON = 81,
  ACT_JU = 83,
  GOT_MANA = 84,
  FRIEND_CHIP = 85,
  ATTENDANT_REBORN = 86,
  ATTENDANT_UPGRADE_STAR = 87,
  TALISMAN_CHIP_EXCHANGE = 88,
  EQUIP_DECOM = 89,
  EQUIP_OFF = 90,
  EQUIP_REFINE = 91,
  EQUIP_UPSTEP = 92,
  ACTIVITY_SEVEN = 93,
  DAILY_SIGN = 94,
  GHOST_DUP = 98,
  GHOST_FIRST_PASS = 102,
  INVESTMENT_ACT = 103,
  MONSTER_WIPE = 104,
  MONSTER_PASS = 105,
  LEAGUE_CP_EVENT = 106,
  LEAGUE_CP_BOX = 107,
  SOURCE_MK_MON_FAST = 109,
  SOURCE_MK_MON_ACK = 110,
  SOURCE_LUNDAO_ACK = 111,
  SOURCE_LEAGUE_GIFT_OPEN = 126,
  SLG_TREASURE_BOX = 134,
  SLG_AWARD_BOX = 140,
  SLG_MAP_TREASURE = 141,
  SLG_MAP_TREASURE_BOX = 142,
  SLG_AWARD_LEVY = 150,
  SGL_AWARD_PRISE = 152,
  FIGHT_CHANGE = 999,
};
}  // namespace E_SOURCE
