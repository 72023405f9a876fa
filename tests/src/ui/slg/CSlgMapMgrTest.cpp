/*
 * Moves a view over the map and checks what CSlgMapMgr reports: the tiles that came in, those that
 * went out and the blocks that cover the view. The manager remembers its last view, so the order
 * of the calls matters and a report holds just the difference. A caller who applies each report in
 * turn must end up with exactly the tiles on show.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/core/Random.h"
#include "ui/slg/CSlgMapMgr.h"

namespace {

using testing::Contains;
using testing::IsEmpty;
using testing::Not;

// A larger scale shows less of the map: at 1 the view is 640 by 1136, at 0.5 it would be 1280 by
// 2272.
engine::Rect around(int x, int y, float scale = 1) {
  const engine::Vec2 middle = converMapGridToLayout(x - 0.5, y - 0.5);  // of the tile
  const engine::Size size{640 / scale, 1136 / scale};
  return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

TEST(CSlgMapMgrTest, TellsOnlyWhatChanges) {
  CSlgMapMgr manager;
  const auto first = manager.look(around(200, 200));
  ASSERT_TRUE(first);
  // Keys join the two coordinates: 200200 is the tile (200, 200).
  EXPECT_THAT(first->entered, Contains(200200));
  EXPECT_THAT(first->left, IsEmpty());
  EXPECT_THAT(first->blocks, Contains(196196));
  EXPECT_EQ(manager.getCentre(), (SlgGrid{200, 200}));

  // The same view again yields no report at all, rather than an empty one.
  EXPECT_FALSE(manager.look(around(200, 200)));
  const auto next = manager.look(around(201, 200));
  ASSERT_TRUE(next);
  EXPECT_THAT(next->entered, Not(Contains(200200)));
  // One step brings in a strip along the edge, so far fewer tiles than the first look, which had
  // to name the whole view.
  EXPECT_LT(next->entered.size(), first->entered.size() / 4);
  EXPECT_EQ(next->blocks, first->blocks) << "the server isn't asked for each step";
}

TEST(CSlgMapMgrTest, AnyWayEndsWithTheTilesInView) {
  CSlgMapMgr manager;
  std::set<int> shown;
  std::vector<int> blocks;
  // The fixed seed makes the walk the same in each run, so a failure can be repeated.
  engine::Random chance(7);
  for (int i = 0; i < 300; ++i) {
    const int x = static_cast<int>(chance.whole(1, 400));
    // Every third position lies on the diagonal, where both coordinates are equal.
    const int y = i % 3 == 0 ? x : static_cast<int>(chance.whole(1, 400));
    if (const auto report = manager.look(around(x, y, static_cast<float>(chance.real(0.6, 1.6))))) {
      // A tile may leave only if it was shown, and enter only if it wasn't; erase and insert tell
      // which was the case.
      for (const int tile : report->left) EXPECT_EQ(shown.erase(tile), 1) << tile;
      for (const int tile : report->entered) EXPECT_TRUE(shown.insert(tile).second) << tile;
      blocks = report->blocks;
    }
    EXPECT_TRUE(shown.contains(convetGridToKey(x, y)));
    EXPECT_LT(shown.size(), 500);
    // Without a new report the blocks of the last one still hold, which is why they are kept
    // outside the loop.
    for (const int tile : shown) EXPECT_THAT(blocks, Contains(converGridKeyToBigGrid(tile)));
  }
}

TEST(CSlgMapMgrTest, BeyondTheEdgeTheLastTileStaysInTheCentre) {
  CSlgMapMgr manager;
  manager.look(around(1, 1));
  manager.look(around(-20, -20));
  EXPECT_EQ(manager.getCentre(), (SlgGrid{1, 1}));
}

}  // namespace
