/*
 * Derives the lookups of the world map from its config tables: border pieces and corners of areas,
 * buildings, level limits of monsters and mines, and caves. Those for places are keyed by the
 * tile's grid key, the others by numbers from the rows. Borders and corners share addPiece, which
 * sets their drawing order and names. The building and cave indexes hold pointers to the tables'
 * rows, not copies.
 */
#include "config/WorldMap.h"

#include "config/SlgFuncBuildingConfig.h"
#include "config/WorldAreaConfig.h"
#include "config/WorldFairyLandAwardConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldFairyLandLevyConfig.h"
#include "config/WorldFairyLandRoundConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/core/Log.h"
#include "types/RowKey.h"
#include "types/SlgType.h"

namespace {

using Number = std::int64_t;
using Borders = std::map<int, BorderPiece>;

/// An area's rectangle.
struct Area {
  explicit Area(const WorldAreaConfigRow& row) : id(row.id) {
    // Without both corners the rectangle stays all 0, and findBorders has no length to lay pieces
    // along.
    if (row.start_pos.size() < 2 || row.end_pos.size() < 2) return;
    x1 = static_cast<int>(row.start_pos[0]);
    y1 = static_cast<int>(row.start_pos[1]);
    x2 = static_cast<int>(row.end_pos[0]);
    y2 = static_cast<int>(row.end_pos[1]);
  }

  Number id;
  int x1 = 0, y1 = 0, x2 = 0, y2 = 0;
};

void addPiece(Borders& borders, const Area& area, int x, int y, int flip, const std::string& piece) {
  const int pos = convetGridToKey(x, y);
  // A later area replaces the piece of an earlier one on the same tile. The drawing order goes by
  // y, then by x as long as x is below 1000: (12, 7) gives 7012.
  borders[pos] = {flip, pos, y * 1000 + x, std::to_string(area.id) + "-" + piece};
}

/// The borders with one x, or with one y. Their pieces repeat after four.
Borders findBorders(bool withOneX) {
  using namespace SLG_SPLITE_FLIP_TYPE;
  const int flip = withOneX ? FlipX : NotFlip;
  const int otherFlip = withOneX ? NotFlip : FlipX;
  Borders borders;
  for (const WorldAreaConfigRow& row : WorldAreaConfig.getRows()) {
    const Area area(row);
    // Lets one loop serve both directions: across is the coordinate that the border keeps, along
    // the one that changes, and they swap places for borders with one y.
    const auto add = [&](int across, int along, int mirrored, int piece) {
      addPiece(borders, area, withOneX ? across : along, withOneX ? along : across, mirrored,
               std::to_string(piece));
    };
    const int near = withOneX ? area.x1 : area.y1;
    const int far = withOneX ? area.x2 : area.y2;
    const int start = withOneX ? area.y1 : area.x1;
    const int end = withOneX ? area.y2 : area.x2;
    // The whole map and its innermost area show the other side of the flames.
    const bool isSpecial = area.id == 1 || area.id == SpeicialAreaId;
    // Runs from the far end down and leaves out the start itself. With a start of 1, an end of 9
    // and a step of 4, pieces would stand at 9 and 5.
    for (int along = end, i = 0; along > start; along -= SlgSpliteEffectGrid, ++i) {
      // The piece numbers run 4, 3, 2, 1 and begin again.
      add(far, along, flip, 4 - i % 4);
      // In a special area the near side takes pieces 8 to 5 and the opposite flip; its far side is
      // like that of other areas.
      add(near, along, isSpecial ? otherFlip : flip, (isSpecial ? 8 : 4) - i % 4);
    }
  }
  return borders;
}

std::map<int, const SlgFuncBuildingConfigRow*> findBuildings(bool everyTile) {
  std::map<int, const SlgFuncBuildingConfigRow*> buildings;
  for (const SlgFuncBuildingConfigRow& row : SlgFuncBuildingConfig.getRows()) {
    if (row.pos.size() < 2) continue;
    const auto tile = [&](Number x, Number y) {
      return convetGridToKey(static_cast<int>(row.pos[0] + x), static_cast<int>(row.pos[1] + y));
    };
    // The later building wins the tile in any case; the result only tells whether the tile was
    // free.
    const bool isFirst = buildings.insert_or_assign(tile(0, 0), &row).second;
    if (everyTile) {
      // The block's entries are offsets from the building's position. Overlaps are reported only
      // when positions alone are gathered, so the same table isn't complained about for every
      // covered tile.
      for (const auto& [x, y] : row.block) buildings[tile(x, y)] = &row;
    } else if (!isFirst) {
      engine::printError(
          "SlgFuncBuildingConfig error, map posx = %d, posy = %d，already has building id = %d", row.pos[0],
          row.pos[1], row.id);
    }
  }
  return buildings;
}

}  // namespace

const Index<int, BorderPiece> SlgSpliteGridMap([] { return findBorders(false); });
const Index<int, BorderPiece> SlgSpliteGridFlipXMap([] { return findBorders(true); });
// Four corners from three pictures: c2 serves twice, mirrored at (x2, y1) and plain at (x1, y2).
const Index<int, BorderPiece> SlgSpliteCorner([] {
  using namespace SLG_SPLITE_FLIP_TYPE;
  Borders corners;
  for (const WorldAreaConfigRow& row : WorldAreaConfig.getRows()) {
    const Area area(row);
    addPiece(corners, area, area.x1, area.y1, NotFlip, "c1");
    addPiece(corners, area, area.x2, area.y1, FlipX, "c2");
    addPiece(corners, area, area.x1, area.y2, NotFlip, "c2");
    addPiece(corners, area, area.x2, area.y2, NotFlip, "c3");
  }
  // Lifts corners above the border pieces, whose order stays below a million while y is under
  // 1000.
  for (auto& [pos, corner] : corners) corner.zorder += 1000000;
  return corners;
});

const Index<int, const SlgFuncBuildingConfigRow*> SlgFuncBuildingMap([] { return findBuildings(false); });
const Index<int, const SlgFuncBuildingConfigRow*> SlgFuncBuildBlockMap([] { return findBuildings(true); });

const Index<Number, Number> SlgMonsterMaxLv([] {
  return highestBy(WorldMonsterConfig, &WorldMonsterConfigRow::subtype, &WorldMonsterConfigRow::lv);
});
const Index<Number, Number> SlgMineMaxLv([] {
  return highestBy(WorldMineConfig, &WorldMineConfigRow::type, &WorldMineConfigRow::lv);
});
const Index<Number, Number> SlgMineMinLv([] {
  return lowestBy(WorldMineConfig, &WorldMineConfigRow::type, &WorldMineConfigRow::lv);
});

Number getMineMaxLv(Number type, Number area) {
  // The pair keeps areas apart, where SlgMineMaxLv takes the highest level of a type over all
  // areas.
  static const Index<std::pair<Number, Number>, Number> levels([] {
    const auto typeAndArea = [](const WorldMineConfigRow& mine) { return std::pair(mine.type, mine.area); };
    return highestBy(WorldMineConfig, typeAndArea, &WorldMineConfigRow::lv);
  });
  return levels[{type, area}];
}

// Groups by the last three digits of the id: 2003 and 5003 both belong to 3.
const Index<Number, std::vector<const WorldFairyLandLevyConfigRow*>> SlgCaveLevyMap([] {
  return groupBy(WorldFairyLandLevyConfig,
                 [](const WorldFairyLandLevyConfigRow& row) { return row.id % 1000; });
});
// Here the last two digits make the group, so 305 belongs to 5.
const Index<Number, std::vector<const WorldFairyLandAwardConfigRow*>> SlgCaveAwardMap([] {
  return groupBy(WorldFairyLandAwardConfig,
                 [](const WorldFairyLandAwardConfigRow& row) { return row.id % 100; });
});
const Index<int, Number> SlgSpecialGridSize([] {
  std::map<int, Number> sizes;
  for (const WorldFairyLandConfigRow& cave : WorldFairyLandConfig.getRows()) {
    // A cave without a full position has no tile to be keyed by and is left out.
    if (cave.pos.size() < 2) continue;
    sizes[convetGridToKey(static_cast<int>(cave.pos[0]), static_cast<int>(cave.pos[1]))] = cave.size;
  }
  return sizes;
});

const WorldFairyLandRoundConfigRow* findCaveRound(int round, int cave) {
  // The last digit of a row's id is the cave, so caves must be numbered 0 to 9.
  constexpr int kCaves = 10;
  if (const auto* row = WorldFairyLandRoundConfig.find(rowKey(round, kCaves, cave))) return row;
  const WorldFairyLandRoundConfigRow* last = nullptr;
  // Without a row for this round, the cave's row with the highest id stands in: of 13, 23 and 33,
  // cave 3 gets 33. The ids are compared, so row order doesn't matter; a cave without rows gives
  // null.
  for (const WorldFairyLandRoundConfigRow& row : WorldFairyLandRoundConfig.getRows()) {
    if (row.id % kCaves == cave && (!last || row.id > last->id)) last = &row;
  }
  return last;
}
