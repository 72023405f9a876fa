#pragma once

#include <map>
#include <string>

#include "engine/core/Geometry.h"

namespace SCENCE_ID {
enum Type {
  LOGO = 1,
  LOGIN = 2,
  PLATEFORM = 3,  // the main scene
  BATTLE = 4,
  CREATEROLE = 5,
};
}  // namespace SCENCE_ID

/// The levels of screens in a scene.
namespace UIZorder {
enum Type {
  Hall = 35,             // no user
  interLayer = 40,       // the full-screen views below the HUD
  Hud = 50,              // the main HUD (the marquee at 51)
  UILayer = 100,         // default for every screen
  ToolGain = 110,        // reward boxes, performance and toast views
  Guide = 300,           // guides
  Dialog = 400,          // dialogs
  PopWin = 400,          // pop-up windows
  GetNewTips = 500,      // new-companion reveal
  MsgTips = 1024,        // confirmation tips and feature-open notices
  Highest = 2000,        // masks and logs above everything else
  TipsHeight = 3000,     // developer console, loading wait, error view, download waits
  ForceGuidH = 9000,     // forced guide
  NetCloseTips = 10000,  // the reconnect prompt
};
}  // namespace UIZorder

/// Why the connection was closed.
namespace GAME_NETCLOSE_REASON {
enum Type {
  CLOSE_10007001 = 1,
  CLOSE_10007002 = 2,
  CLOSE_SVR = 3,
  CLOSE_CLI = 4,
  CLOSE_10001004 = 5,
  CLOSE_10007003 = 6,
};
}  // namespace GAME_NETCLOSE_REASON

/// The hall in which the player moves.
namespace GAME_SCENE_TYPE {
enum Type {
  Normal = 0,
  FishHome = 1,
  League = 2,
};
}  // namespace GAME_SCENE_TYPE

/// Quality colours.
namespace E_COLOR_TYPE {
enum Type {
  NONE = 0,
  WHITE = 1,
  GREEN = 2,
  BLUE = 3,
  PURPLE = 4,
  ORANGE = 5,
  RED = 6,
  GOLDEN = 7,
  DARKGRAY = 8,
};
}  // namespace E_COLOR_TYPE

/// Families of colours: a row of the colour table is family × 10 + quality.
namespace E_TYPE_FOR_COLOR {
enum Type {
  TOOL = 0,
  ATTENDANT = 1,
  ROLE = 2,
  SKILL = 3,
  BOW = 4,
  PELLET = 5,
};
}  // namespace E_TYPE_FOR_COLOR

/// Kinds of the player's exteriors.
namespace E_ROLE_SHAPE_TYPE {
enum Type {
  AVATAR = 1,
  PENDANT = 2,
  TITLE = 3,
  FIGURE = 4,
  POMELI = 7,
};
}  // namespace E_ROLE_SHAPE_TYPE

/// Companions' races.
namespace E_ATTENDANT_RACE {
enum Type {
  SPRITE = 1,
  DEMON = 2,
  GHOST = 3,
  MONSTER = 4,
};
}  // namespace E_ATTENDANT_RACE

/// How bright a touched widget shows.
namespace UI_TouchHighLight {
inline constexpr float No_HL = 0;
inline constexpr float Normal_HL = 0.000001F;  // not 0: the look of a pressed button
inline constexpr float Widget_HL = 0.2F;
}  // namespace UI_TouchHighLight

/// Kinds of VIP privileges.
namespace E_VIP_PRVGE_TYPE {
enum Type {
  SLG_PRV = 8,
};
}  // namespace E_VIP_PRVGE_TYPE

/// Directions of rows of widgets and of shakes.
namespace Dir {
enum Type {
  vertical = 1,
  horizontal = 2,
};
}  // namespace Dir

inline constexpr engine::Color RED{243, 96, 63};
inline constexpr engine::Color GREEN{76, 221, 56};
inline constexpr engine::Color BLUE{0, 0, 255};
inline constexpr engine::Color BLACK{0, 0, 0};
inline constexpr engine::Color WHITE{255, 255, 255};
inline constexpr engine::Color YELLOW{255, 255, 0};

/// The name of the skeleton that is attached to a widget.
inline constexpr const char* DefaultSpineName = "__spine";

/// Pictures by number; the empty text where there is none.
class IconTable {
 public:
  explicit IconTable(std::map<int, std::string> icons) : icons_(std::move(icons)) {}
  const std::string& operator[](int key) const;

 private:
  std::map<int, std::string> icons_;
};
/// Frames of items by quality.
extern const IconTable E_COLOR_ICON;
/// Round frames by quality.
extern const IconTable E_QUALITY_ICON_CRICLE;
/// Frames of talismans by quality.
extern const IconTable E_TALISMAN_QUALITY_ICON;
/// Marks of rarity, 1 to 4.
extern const IconTable E_ATTENDANT_RARITY_ICON;
/// Frames of companions by breakthrough, 0 to 17.
extern const IconTable E_ATTENDANT_ICON;
/// Pictures of fight attributes.
extern const IconTable E_ATTR_ICON;
/// Grounds for the step of a piece of equipment, by its quality.
extern const IconTable EquipStepBGLst;

/// The names of qualities, races and breakthrough levels, in the texts of the language file.
std::string E_COLOR_STR(int quality);
std::string E_ATTENDANT_RACE_STR(int race);
std::string E_ATTENDANT_BREACH_STR(int breach);
