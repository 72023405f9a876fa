#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "engine/core/Geometry.h"

/// The world map is a square of tiles, counted from 1. A tile is known by its key x × 1000 + y; 0 is no tile.
inline constexpr int SlgMapGridCnt = 400;
inline constexpr int SlgMapGridCntHalf = SlgMapGridCnt / 2;
/// A tile's edge before projection. Tile (x, y) is anchored at x and y times this.
inline constexpr int SlgMapGridLen = 106;
inline constexpr int SlgDefaultScvWidth = SlgMapGridLen * SlgMapGridCnt;
inline constexpr int SlgDefaultScvHeight = SlgMapGridLen * SlgMapGridCnt;
/// Blocks of so many tiles a side are what the client subscribes to.
inline constexpr int SlgBigGrid = 5;
/// Tiles from one piece of an area's border to the next.
inline constexpr int SlgSpliteEffectGrid = 1;
/// The innermost area, covered by clouds and without tasks.
inline constexpr int SpeicialAreaId = 7;

/// The projection: x runs to the lower right and y to the lower left, both at this angle.
inline constexpr double SLG_GRID_ANGLE = 27;
inline constexpr double SlgGridCos = 0.8910065241883679;
inline constexpr double SlgGridSin = 0.4539904997395468;
inline constexpr double TANS_SLG_GRID_WID = SlgGridCos * SlgMapGridLen;
inline constexpr double TANS_SLG_GRID_HEI = SlgGridSin * SlgMapGridLen;
inline constexpr double TANS_SLG_MAP_WID_HALF = SlgGridCos * SlgDefaultScvWidth;
inline constexpr double TANS_SLG_MAP_WID = TANS_SLG_MAP_WID_HALF * 2;
inline constexpr double TANS_SLG_MAP_HEI = SlgGridSin * SlgDefaultScvHeight * 2;
/// Margins of the layout around the projected map.
inline constexpr int LAYOUT_CONT_OFFSETX = 100;
inline constexpr int LAYOUT_CONT_OFFSETY = 150;
inline constexpr engine::Size SLG_LAYOUT_SIZE{static_cast<float>(TANS_SLG_MAP_WID + 2 * LAYOUT_CONT_OFFSETX),
                                              static_cast<float>(TANS_SLG_MAP_HEI + 2 * LAYOUT_CONT_OFFSETY)};

/// Kinds of pooled objects on the map.
namespace SLG_MAP_POOL_OBJ_TYPE {
enum Type {
  Sprite = 1,
  Spine = 2,
  FuncBuilding = 3,
  Castle = 4,
  Mine = 5,
  Monster = 6,
  Collect = 7,
  WorldLine = 8,
  Cave = 9,
  Treasure = 10,
  DeBugItem = 999,
};
}  // namespace SLG_MAP_POOL_OBJ_TYPE

/// The map's layers, from back to front.
namespace SLG_MAP_BASE_ORDER {
enum Type {
  Default = 0,  // march lines
  Bg = 1,
  Elem = 2,  // scenery
  Actor = 3,
};
}  // namespace SLG_MAP_BASE_ORDER

/// Why nobody can settle on a tile.
namespace SLG_MAP_BLOCK_FLAG {
enum Type {
  block = 1,
  funcBuiding = 2,
  splitBlock = 3,  // an area's border
  cloudBlock = 4,  // inside the innermost area
};
}  // namespace SLG_MAP_BLOCK_FLAG

/// Whether a piece of an area's border is mirrored.
namespace SLG_SPLITE_FLIP_TYPE {
enum Type {
  NotFlip = 1,
  FlipX = 2,
};
}  // namespace SLG_SPLITE_FLIP_TYPE

/// What stands on a target tile.
namespace SLG_UNIT_TYPE {
enum Type {
  Empty = 0,
  Monster = 1,
  Mine = 2,
  Castle = 3,
  Cave = 4,
};
}  // namespace SLG_UNIT_TYPE

namespace SLG_MON_TYPE {
enum Type {
  None = 0,
  Nomarl = 1,
  Locate = 2,  // leaves after a while
  TreasureMon = 3,
  TreasureBox = 4,
};
}  // namespace SLG_MON_TYPE

namespace SLG_MINE_TYPE {
enum Type {
  Nomarl = 0,
  Precious = 1,  // leaves after a while
};
}  // namespace SLG_MINE_TYPE

/// Where one of the player's teams is.
namespace SLG_TEAM_STATE {
enum Type {
  Invalid = -1,
  Idle = 0,
  Def = 1,
  Atk = 2,
  Gatter = 3,
  Back = 4,
  BackHome = 5,
  FLDef = 6,  // defends a cave
};
}  // namespace SLG_TEAM_STATE

/// The states in which a team's lineup may be changed.
inline constexpr std::array SLG_TEAM_MODIFY_ST{SLG_TEAM_STATE::Idle, SLG_TEAM_STATE::Def};

/// What a team is picked for.
namespace SLG_TEAM_DEPLOY_TYPE {
enum Type {
  Atk = 1,
  Def = 2,
  DefHelp = 3,
};
}  // namespace SLG_TEAM_DEPLOY_TYPE

/// Marches: on the way out, back from a fight, back without one.
namespace SLG_WORLD_LINE_STATE {
enum Type {
  Atk = 0,
  FightBack = 1,
  DirBack = 2,
};
}  // namespace SLG_WORLD_LINE_STATE

namespace SLG_SOLDIER_ATCION {
enum Type {
  Idle = 1,
  Run = 2,
  Atk = 3,
  Collect = 4,
};
}  // namespace SLG_SOLDIER_ATCION

namespace SLG_MY_CASTLE_STATE {
enum Type {
  Nomarl = 0,
  Ruins = 1,
  NotInit = 2,  // not on the map yet
};
}  // namespace SLG_MY_CASTLE_STATE

/// The contest over the caves, and each cave in it.
namespace SLG_CAVE_OPEN_STATE {
enum Type {
  NotOpen = 0,
  Preview = 1,
  Open = 2,
};
}  // namespace SLG_CAVE_OPEN_STATE

namespace TREASURE_MAP_ITEM_TYPE {
enum Type {
  LOW = 1,
  HIGH = 2,
};
}  // namespace TREASURE_MAP_ITEM_TYPE

/// What a treasure dig turns up.
namespace TREASURE_EVENT_TYPE {
enum Type {
  GAIN_AWARD = 1,
  CHOICE_QUES2 = 2,
  CHOICE_QUES3 = 3,
  KILL_MON = 4,
  STEAL_MON = 5,
  DROP_BOX = 6,
};
}  // namespace TREASURE_EVENT_TYPE

/// What the player does on a treasure hunt.
namespace E_TREASURE_OPT {
enum Type {
  QUERY = 0,
  HINT = 1,
  DIG = 2,
  GIVE_UP = 3,
  LOW_MAP = 11,  // begins one
  HIGH_MAP = 12,
};
}  // namespace E_TREASURE_OPT

namespace E_BOOKMARK_OPT {
enum Type {
  ADD = 0,
  REMOVE = 1,
  CHANGE = 2,
};
}  // namespace E_BOOKMARK_OPT

/// The item that moves a castle to its league.
inline constexpr int LEAGUE_MOVE_CASTLE_ID = 10233;
/// The treasure maps, the better one first.
inline constexpr std::array TREASURE_MAP_ITEM{10026, 10025};
/// The team, in lists of attacks, that stands in another player's castle.
inline constexpr int SlgHelpTeamId = 10;
inline constexpr const char* SLG_CASTLE_RUINS_NAME = "gameres/slg/map/slg_actor100.png";

/// Music of the map: mostly, and with a contested cave in view.
namespace SLG_BGM_TYPE {
inline constexpr const char* SLG_NORMAL = "MAIN_CITY";
inline constexpr const char* SLG_CAVE = "fairyLand_fight";
}  // namespace SLG_BGM_TYPE

/// Bars of many hit points are drawn in layers, whose pictures take turns; the bottom one has its own.
inline constexpr std::array SLG_CAVE_HP_IMG{
    "gameres/common/lb_jdt11.png",
    "gameres/common/lb_jdt10.png",
    "gameres/common/lb_jdt9.png",
};
inline constexpr const char* SLG_LAST_HP_IMG = "gameres/common/lb_jdt2.png";
inline constexpr int SLG_SINGLE_HP_LIMIT = 10000000;

struct SlgGrid {
  int x = 0;
  int y = 0;

  bool operator==(const SlgGrid&) const = default;
};

constexpr int convetGridToKey(int x, int y) { return x * 1000 + y; }
constexpr SlgGrid convertKeyToGrid(int key) { return {key / 1000, key % 1000}; }
/// Whether there is such a tile. Keys from outside need asking: (1, 1401) has the key of (2, 401).
constexpr bool isSlgGrid(int x, int y) {
  return x >= 1 && x <= SlgMapGridCnt && y >= 1 && y <= SlgMapGridCnt;
}

/// The block of a tile, known by its first tile.
int converGridToBigGrid(int x, int y);
int converGridKeyToBigGrid(int key);
/// The innermost area that holds the tile; 0 when there is none.
int calcGridAreaId(int x, int y);
int calcGridAreaIdByKey(int key);
/// The middle of an object, which is known by its tile of largest x and y.
SlgGrid transGridCenter(int key, int size);
int transGridKeyCenter(int key, int size);

/// Where a tile stands in the map's layout: the bottom corner of its diamond. Its middle lies
/// `TANS_SLG_GRID_HEI` above that. Tiles may be fractions.
engine::Vec2 converMapGridToLayout(double x, double y);
engine::Vec2 converMapGridKeyToLayout(int key);
/// The same for a place in map pixels.
engine::Vec2 convertMapPosToLayout(engine::Vec2 position);
engine::Vec2 convertLayoutToMapPos(engine::Vec2 point);
/// The key of the tile at a point of the layout; 0 outside the world.
int converLayoutToGrid(engine::Vec2 point);

/// Where the order of drawing begins for a layer, an `SLG_MAP_BASE_ORDER`.
constexpr int calcMapObjZorder(int layer) { return layer * 10000000; }

bool checkCastleIsRuins(std::int64_t lostProsperity, std::int64_t prosperity);

int tranSoldLvToActionIdx(int soldierLevel);
/// The animation of an `SLG_SOLDIER_ATCION`; a march's angle is in degrees.
std::string getActionNameByType(int action, int soldierLevel, double angle = 0);
