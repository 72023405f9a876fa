/*
 * Checks the reckoning with map tiles, their keys, blocks and areas, and then the rules for ruins
 * and for the names of soldiers' actions.
 */
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/SlgType.h"

namespace {

struct SlgTypeTest : testing::Test {
  SlgTypeTest() { loadShippedTables(); }
  TestEngine engine_;
};

TEST_F(SlgTypeTest, TilesLieInBlocksAndInTheInnermostArea) {
  struct Case {
    int x, y, block, area;
  };
  // A block is five tiles wide and named by its first tile: 400 lies in the one from 396 on. An
  // area needs both coordinates inside it, so (181, 180) is still in 6 and (181, 181) in 7.
  for (const Case& tile : {Case{1, 1, 1001, 1}, Case{5, 5, 1001, 1}, Case{6, 5, 6001, 1},
                           Case{400, 400, 396396, 1}, Case{50, 200, 46196, 1}, Case{51, 51, 51051, 2},
                           Case{181, 180, 181176, 6}, Case{181, 181, 181181, 7}, Case{220, 220, 216216, 7}}) {
    const int key = convetGridToKey(tile.x, tile.y);
    EXPECT_EQ(convertKeyToGrid(key), (SlgGrid{tile.x, tile.y}));
    EXPECT_EQ(converGridKeyToBigGrid(key), tile.block) << key;
    EXPECT_EQ(calcGridAreaIdByKey(key), tile.area) << key;
  }
  // Coordinates run from 1 to 400; outside them there is no area.
  EXPECT_EQ(calcGridAreaId(0, 5), 0);
  EXPECT_EQ(calcGridAreaId(200, 401), 0);
}

TEST_F(SlgTypeTest, OnlyLargeObjectsHaveTheirMiddleElsewhere) {
  // For size 3 the middle is one tile back in both directions.
  EXPECT_EQ(transGridKeyCenter(150150, 3), 149149);
  EXPECT_EQ(transGridKeyCenter(150150, 1), 150150);
}

TEST_F(SlgTypeTest, ACastleIsARuinBelowHalfOfItsProsperity) {
  // The first number is what has been lost. Half of it gone isn't a ruin yet, but a castle with no
  // prosperity at all is one.
  EXPECT_TRUE(checkCastleIsRuins(0, 0));
  EXPECT_FALSE(checkCastleIsRuins(50, 100));
  EXPECT_TRUE(checkCastleIsRuins(51, 100));
}

TEST_F(SlgTypeTest, SoldiersMoveByLevelAndDirection) {
  EXPECT_EQ(getActionNameByType(SLG_SOLDIER_ATCION::Run, 1, 180), "run1-1");
  EXPECT_EQ(getActionNameByType(SLG_SOLDIER_ATCION::Run, 3, 181), "run2-2");
  EXPECT_EQ(getActionNameByType(SLG_SOLDIER_ATCION::Collect, 10), "collect-5");
  EXPECT_EQ(getActionNameByType(SLG_SOLDIER_ATCION::Idle, 99), "idle-1");
  // An action it doesn't know gives an empty name.
  EXPECT_EQ(getActionNameByType(7, 1), "");
}

}  // namespace
