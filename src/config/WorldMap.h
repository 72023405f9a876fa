#pragma once

#include "data/tables/Index.h"

struct SlgFuncBuildingConfigRow;
struct WorldFairyLandAwardConfigRow;
struct WorldFairyLandLevyConfigRow;
struct WorldFairyLandRoundConfigRow;

// What the world map asks of its tables. Tiles go by their key.

/// A flame on the border of an area.
struct BorderPiece {
  int flip = 0;  // an `SLG_SPLITE_FLIP_TYPE`
  int pos = 0;
  int zorder = 0;
  std::string ani;
};

/// Borders with one y, borders with one x, and the corners.
extern const Index<int, BorderPiece> SlgSpliteGridMap;
extern const Index<int, BorderPiece> SlgSpliteGridFlipXMap;
extern const Index<int, BorderPiece> SlgSpliteCorner;

/// Function buildings by the tile where they stand, and by every tile that they cover.
extern const Index<int, const SlgFuncBuildingConfigRow*> SlgFuncBuildingMap;
extern const Index<int, const SlgFuncBuildingConfigRow*> SlgFuncBuildBlockMap;

/// Levels of monsters by subtype, and of mines by type.
extern const Index<std::int64_t, std::int64_t> SlgMonsterMaxLv;
extern const Index<std::int64_t, std::int64_t> SlgMineMaxLv;
extern const Index<std::int64_t, std::int64_t> SlgMineMinLv;
/// The highest level of a type of mines in an area; 0 when it has none.
std::int64_t getMineMaxLv(std::int64_t type, std::int64_t area);

/// What a cave yields, by level × 10 + cave, and what its contests award, by (kind − 1) × 10 + cave.
extern const Index<std::int64_t, std::vector<const WorldFairyLandLevyConfigRow*>> SlgCaveLevyMap;
extern const Index<std::int64_t, std::vector<const WorldFairyLandAwardConfigRow*>> SlgCaveAwardMap;
/// Who guards a cave in a round of the contest, and what it has to give. In a round of which the table knows
/// nothing it is as in the cave's last one; null for no cave.
const WorldFairyLandRoundConfigRow* findCaveRound(int round, int cave);
/// How many tiles a cave is wide, by the tile where it stands.
extern const Index<int, std::int64_t> SlgSpecialGridSize;
