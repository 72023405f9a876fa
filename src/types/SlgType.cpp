/*
 * Converts between the ways to name a place on the world map: tile, key, block, area, map pixels
 * and layout point. The conversions keep no state and build on one projection and its inverse. The
 * area, ruins and soldier functions read configuration tables as well.
 */
#include "types/SlgType.h"

#include <algorithm>
#include <cmath>

#include "config/SystemParamConfig.h"
#include "config/WorldAreaConfig.h"

int converGridToBigGrid(int x, int y) {
  // Tiles count from 1, so one is taken off before the whole division and put back after it: 6 to
  // 10 give 6, while 5 gives 1.
  const auto first = [](int tile) { return (tile - 1) / SlgBigGrid * SlgBigGrid + 1; };
  return convetGridToKey(first(x), first(y));
}

int converGridKeyToBigGrid(int key) {
  const SlgGrid grid = convertKeyToGrid(key);
  return converGridToBigGrid(grid.x, grid.y);
}

int calcGridAreaId(int x, int y) {
  const std::vector<std::int64_t>& ids = WorldAreaConfig.getIds();
  // Searched from the last id, so the later of two overlapping areas wins. The table must
  // therefore list inner areas after outer ones. Rows without two numbers for each corner are
  // passed over.
  const auto area = std::find_if(ids.rbegin(), ids.rend(), [&](std::int64_t id) {
    const std::vector<std::int64_t>& start = WorldAreaConfig.start_pos(id);
    const std::vector<std::int64_t>& end = WorldAreaConfig.end_pos(id);
    return start.size() == 2 && end.size() == 2 && start[0] <= x && x <= end[0] && start[1] <= y &&
           y <= end[1];
  });
  return area == ids.rend() ? 0 : static_cast<int>(*area);
}

int calcGridAreaIdByKey(int key) {
  const SlgGrid grid = convertKeyToGrid(key);
  return calcGridAreaId(grid.x, grid.y);
}

SlgGrid transGridCenter(int key, int size) {
  const SlgGrid grid = convertKeyToGrid(key);
  // The key of a 3 × 3 object is its corner of largest x and y, so 10012 has its middle at (9,
  // 11). Other sizes keep their own tile.
  return size == 3 ? SlgGrid{grid.x - 1, grid.y - 1} : grid;
}

int transGridKeyCenter(int key, int size) {
  const SlgGrid center = transGridCenter(key, size);
  return convetGridToKey(center.x, center.y);
}

engine::Vec2 converMapGridToLayout(double x, double y) {
  return {static_cast<float>(LAYOUT_CONT_OFFSETX + TANS_SLG_MAP_WID_HALF + (x - y) * TANS_SLG_GRID_WID),
          static_cast<float>(LAYOUT_CONT_OFFSETY + TANS_SLG_MAP_HEI - (x + y) * TANS_SLG_GRID_HEI)};
}

engine::Vec2 converMapGridKeyToLayout(int key) {
  const SlgGrid grid = convertKeyToGrid(key);
  return converMapGridToLayout(grid.x, grid.y);
}

engine::Vec2 convertMapPosToLayout(engine::Vec2 position) {
  return converMapGridToLayout(position.x / SlgMapGridLen, position.y / SlgMapGridLen);
}

engine::Vec2 convertLayoutToMapPos(engine::Vec2 point) {
  // Undoes converMapGridToLayout: across is x - y and down is x + y, so half their sum is x and
  // half their difference is y.
  const double across = (point.x - LAYOUT_CONT_OFFSETX - TANS_SLG_MAP_WID_HALF) / TANS_SLG_GRID_WID;
  const double down = (LAYOUT_CONT_OFFSETY + TANS_SLG_MAP_HEI - point.y) / TANS_SLG_GRID_HEI;
  return {static_cast<float>((down + across) / 2 * SlgMapGridLen),
          static_cast<float>((down - across) / 2 * SlgMapGridLen)};
}

int converLayoutToGrid(engine::Vec2 point) {
  constexpr float kEdge = 3;  // still belongs to the tile before
  const engine::Vec2 position = convertLayoutToMapPos(point);
  const auto tileOf = [](float pixels) {
    // Rounds up because a tile is anchored at its far edge: 109 pixels still give tile 1, and 110
    // give tile 2.
    return static_cast<int>(std::ceil((pixels - kEdge) / SlgMapGridLen));
  };
  const int x = tileOf(position.x);
  const int y = tileOf(position.y);
  return isSlgGrid(x, y) ? convetGridToKey(x, y) : 0;
}

bool checkCastleIsRuins(std::int64_t lostProsperity, std::int64_t prosperity) {
  // Also keeps the division below from having a zero divisor.
  if (prosperity <= 0) return true;
  const double left = static_cast<double>(prosperity - lostProsperity) / static_cast<double>(prosperity);
  // The parameter is a percentage. If it were 20, a castle that lost 850 of 1000 would be in
  // ruins, and one with exactly 200 left would not.
  return left < SystemParamConfig.value(119).toReal() / 100;
}

int tranSoldLvToActionIdx(int soldierLevel) {
  const engine::Value& levels = SystemParamConfig.value(143);
  // Levels count from 1 and the list from 0; the second number of an entry is the animation set.
  return levels[soldierLevel - 1][1].toInt<int>(1);
}

std::string getActionNameByType(int action, int soldierLevel, double angle) {
  const std::string set = std::to_string(tranSoldLvToActionIdx(soldierLevel));
  switch (action) {
    case SLG_SOLDIER_ATCION::Idle:
      return "idle-" + set;
    case SLG_SOLDIER_ATCION::Run:
      return (angle > 180 ? "run2-" : "run1-") + set;
    case SLG_SOLDIER_ATCION::Atk:
      return "attack-" + set;
    case SLG_SOLDIER_ATCION::Collect:
      return "collect-" + set;
    default:
      return {};
  }
}
