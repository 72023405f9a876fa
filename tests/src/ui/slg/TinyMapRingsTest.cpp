/*
 * Turns sample tiles into points among the rings with findInRings and back into tiles with
 * findByRings, once the shipped tables are loaded.
 */
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "ui/slg/TinyMapRings.h"

namespace {

TEST(TinyMapRingsTest, TheWorldLiesInRings) {
  const TestEngine engine;
  loadShippedTables();
  struct Case {
    SlgGrid tile;
    engine::Vec2 point;
    SlgGrid back;
  };
  // The way back need not return the same tile: 300, 250 comes back as 300, 280, while the
  // corners, the centre and 350, 350 return unchanged.
  for (const Case& each : {Case{{1, 1}, {0, 0.996F}, {1, 1}}, Case{{400, 400}, {0, -1}, {400, 400}},
                           Case{{400, 1}, {1, -0.0025F}, {400, 1}}, Case{{1, 400}, {-1, -0.0025F}, {1, 400}},
                           Case{{200, 200}, {0, 0}, {200, 200}}, Case{{350, 350}, {0, -0.8F}, {350, 350}},
                           Case{{300, 250}, {0.179F, -0.538F}, {300, 280}}}) {
    SCOPED_TRACE(testing::Message() << each.tile.x << ", " << each.tile.y);
    const engine::Vec2 point = findInRings(each.tile);
    EXPECT_NEAR(point.x, each.point.x, 0.005);
    EXPECT_NEAR(point.y, each.point.y, 0.005);
    EXPECT_EQ(findByRings(point), each.back);
  }
  EXPECT_EQ(findByRings({0, 3}), (SlgGrid{1, 1})) << "beyond the world's edge";
}

}  // namespace
