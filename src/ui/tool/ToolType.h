#pragma once

/// Kinds of items.
namespace E_TOOL_TYPE {
enum Type {
  GIFT = 1,
  PELLET = 2,
  ATTENDANT = 3,  // what makes companions and talismans
  NORMAL = 4,
  ATTR = 5,
  CURRENCY = 6,
  ACCESSORY = 7,
  FISH_TRAVEL = 8,
  UNIVERSAL = 9,  // exchanged for one of several things
  SPECIAL = 10,
};
}  // namespace E_TOOL_TYPE

/// Subtypes of ATTENDANT.
namespace E_TOOL_ATTENDANT_SUBTYPE {
enum Type {
  CARD = 2,
  CHIP = 3,
  TALISMAN_CARD = 10,
  TALISMAN_CHIP = 11,
  TALISMAN_SPIRIT = 12,  // chips for a talisman's star
};
}  // namespace E_TOOL_ATTENDANT_SUBTYPE
