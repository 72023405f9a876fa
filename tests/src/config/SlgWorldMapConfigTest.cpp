/*
 * Checks how the table of the world map is read from Lua text and what it answers for tiles that
 * are blocked, decorated, unknown or off the map.
 */
#include "config/SlgWorldMapConfig.h"
#include "engine/core/Guard.h"
#include "support/TestEngine.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Keys are x times 1000 plus y. The keys 1401, 0 and 401001 lie off the map, where x and y go from
// 1 to 400.
constexpr const char* kMap = R"(local M = {}
M.block = {}
M.element = {}
M.block = {
    [400400] = 3,
    [1001] = 1,
    [1401] = 4,
    [0] = 2,
}
M.element = {
    [5007] = {
        {element_id = 1301, posX = 530.00, posY = 741.25},
        {element_id = 1101, posX = 531.50, posY = 742.00},
    },
    [401001] = {
        {element_id = 1302, posX = 42506.00, posY = 106.00},
    },
    [5006] = {
        {element_id = 1303, posX = 530.00, posY = 636.00},
    },
}
return M)";

TEST(SlgWorldMapConfig, KnowsWhatIsOnATile) {
  SlgWorldMapConfigTable map;
  EXPECT_EQ(map.getBlock(1001), 0);
  EXPECT_THAT(map.getElement(1001), IsEmpty());
  map.load(kMap);
  EXPECT_EQ(map.getBlock(1001), 1);
  EXPECT_EQ(map.getBlock(400400), 3);
  EXPECT_THAT(map.getElement(5007),
              ElementsAre(SlgMapElement{1301, 530, 741.25}, SlgMapElement{1101, 531.5, 742}));
  EXPECT_THAT(map.getElement(5006), ElementsAre(SlgMapElement{1303, 530, 636}));
  // Keys that are no tiles neither answer nor run on into the next column.
  for (const int key : {0, 1000, 1401, 2001, 401001, 400401, -1001, 999999999}) {
    EXPECT_EQ(map.getBlock(key), 0) << key;
    EXPECT_THAT(map.getElement(key), IsEmpty()) << key;
  }
}

TEST(SlgWorldMapConfig, NamesWrongLinesAndRefusesAFileThatIsCutOff) {
  const TestEngine engine;
  SlgWorldMapConfigTable map;
  std::string text = kMap;
  EXPECT_THROW(map.load(text.substr(0, text.size() / 2)), engine::Error);
  map.load(text.replace(text.find("= 1,"), 4, "= x,"));
  EXPECT_TRUE(engine.hasLogged("line 6"));
  EXPECT_EQ(map.getBlock(1001), 0);
  EXPECT_EQ(map.getBlock(400400), 3);
}

}  // namespace
