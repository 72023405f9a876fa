/*
 * Covers the way from map templates to the finished world map: composing it, writing it for client
 * and server, and reading templates back. The fixture replaces three config tables with tiny ones,
 * so that the expected tiles can be worked out by hand. Tile keys are x * 1000 + y, so 4003 is
 * tile (4, 3).
 */
#include "config/SlgFuncBuildingConfig.h"
#include "config/SlgMapConfig.h"
#include "config/SlgMapElementConfig.h"
#include "config/WorldAreaConfig.h"
#include "engine/core/Guard.h"
#include "engine/system/Files.h"
#include "support/TestEngine.h"
#include "ui/slgMapEdite/GenSlgBigMap.h"

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

/// A world with a function building on tile (3, 3), which also covers (4, 3), and only the template 5, in the
/// cell of the tiles from 1 to 10.
class GenSlgBigMapTest : public testing::Test {
 protected:
  GenSlgBigMapTest() {
    engine::files().createDirectory(folder_ + "config");
    // The folder is searched first, so the tables written below hide the game's own.
    // WorldAreaConfig is not written and keeps its usual content.
    engine::files().addSearchPathInFront(folder_);
    write("SlgMapConfig", "id,gridX1\nint,int\n1,5\n");
    write("SlgMapElementConfig", "id,block\nint,pairs\n1,\n2,\"{{0,0},{-1,0}}\"\n");
    write("SlgFuncBuildingConfig", "id,pos,block\nint,ints,pairs\n1,\"{3,3}\",\"{{1,0}}\"\n");
    for (TableBase* table : tables()) table->load();
  }
  ~GenSlgBigMapTest() override {
    // The tables are global and outlive the test. The small files and the cached copies must go
    // before the reload, or later tests would run on this tiny world.
    engine::files().remove(folder_ + "config");
    engine::files().purgeCache();
    for (TableBase* table : tables()) table->load();
  }

  static std::vector<TableBase*> tables() {
    return {&SlgFuncBuildingConfig, &SlgMapConfig, &SlgMapElementConfig, &WorldAreaConfig};
  }
  void write(const std::string& name, const std::string& text) const {
    engine::files().write(folder_ + "config/" + name + ".csv", text);
  }

  // Must stay above folder_, whose initial value already asks engine::files() for a path.
  TestEngine engine_;
  const std::string folder_ = engine::files().getWritablePath();
};

TEST_F(GenSlgBigMapTest, FlagsTilesByWhatCameFirst) {
  // The template claims three tiles. 1001 lies on the world's edge and stays 3, 4003 belongs to
  // the building and stays 2, and 4004 is free and becomes 1.
  const SlgBigMap map = composeSlgBigMap({{5, {.id = 5, .block = {{1001, 1}, {4003, 1}, {4004, 1}}}}});
  const std::map<int, int> expected{
      {1001, 3},   {200001, 3}, {400400, 3},  // the world's edge
      {4003, 2},   {4004, 1},                 // the building keeps its tile, the template gets the next
      {181181, 3}, {220200, 3}, {182182, 4}, {219219, 4},  // the innermost area
  };
  for (const auto& [key, flag] : expected)
    EXPECT_THAT(map.block, testing::Contains(testing::Pair(key, flag)));
  EXPECT_FALSE(map.block.contains(3003));
}

TEST_F(GenSlgBigMapTest, SceneryKeepsOffBordersAndFreesWhatItWasToCover) {
  // Takes positions in tiles of 106 pixels. 5.09 is 539.54, less than 10 past the end of tile 5 at
  // 530, and still counts to it; 5.1 is 540.6 and falls on tile 6.
  const auto at = [](int id, float x, float y) { return SlgMapTemplte::Element{{id, x * 106, y * 106}}; };
  const SlgBigMap map =
      composeSlgBigMap({{5,
                         {.id = 5,
                          .block = {{2002, 1}, {5005, 1}},
                          .element = {
                              at(1, 5, 5), at(2, 5.09F, 5),  // 10 pixels past the tile still count to it
                              at(1, 5.1F, 5),                // more don't
                              at(1, 1, 5), at(2, 2, 2),      // on the border, with a part on it
                              at(1, 0.05F, 5), at(9, 5, 5),  // no tile, no known kind
                          }}}});
  EXPECT_THAT(map.element,
              ElementsAre(testing::Pair(5005, testing::SizeIs(2)), testing::Pair(6005, testing::SizeIs(1))));
  // Dropped are the piece on border tile (1, 5), kind 2 on (2, 2), whose part {-1,0} reaches
  // border tile (1, 2), the piece at 5.3 pixels, which counts to tile 0, and the unknown kind 9.
  // With its scenery gone, 2002 is freed, though the template had blocked it.
  EXPECT_EQ(map.dropped, 4);
  EXPECT_FALSE(map.block.contains(2002));
  EXPECT_EQ(map.block.at(1002), 3);
  EXPECT_EQ(map.block.at(5005), 1);
}

TEST_F(GenSlgBigMapTest, WritesForClientAndServer) {
  const SlgBigMap map{.block = {{1001, 3}, {2002, 1}, {2003, 1}},
                      .element = {{2002, {{1301, 212, 218.126F}}}}};
  EXPECT_EQ(writeClientMap(map), R"(local M = {}
M.block = {}
M.element = {}
M.block = {
    [1001] = 3,
    [2002] = 1,
    [2003] = 1,
}
M.element = {
    [2002] = {
        {element_id = 1301, posX = 212.00, posY = 218.13},
    },
}
return M)");
  // The server gets a clause for a tile with its flag, and get_1 lists the tiles whose flag is 1,
  // so 1001 with its 3 is not in it.
  const std::string server = writeServerMap(map);
  EXPECT_THAT(server,
              StartsWith("-module(data_world_map).\n\n-export([get/1, get_1/0]).\n\nget(1001)-> 3;\n\n"));
  EXPECT_THAT(server, EndsWith("get(_)->\n\tundefined.\n\nget_1()->\n    [2002,2003].\n\n"));
  EXPECT_THAT(writeServerMap({}), HasSubstr("get_1()->\n    []."));
}

TEST_F(GenSlgBigMapTest, ReplacesAFileOnlyOnceTheNewOneIsWritten) {
  const std::string path = folder_ + "map.lua";
  EXPECT_TRUE(GenSlgBigMap(path));
  SlgWorldMapConfigTable map;
  map.load(engine::files().read(path).value());
  EXPECT_EQ(map.getBlock(1001), 3);
  // The folder does not exist, so the file cannot be written, and this must be reported by the
  // result.
  EXPECT_FALSE(GenSlgBigMap(folder_ + "nowhere/map.lua"));
}

TEST_F(GenSlgBigMapTest, TemplatesReadBackAsTheyWereWritten) {
  const std::string text = engine::files().read(SlgMapTemplte::kFile).value();
  const SlgMapTempltes templates = readMapTempltes(text);
  EXPECT_EQ(templates.at(17).element.size(), 20U);
  EXPECT_EQ(writeMapTempltes(templates), text);
  EXPECT_THROW(readMapTempltes(text.substr(0, text.size() / 2)), engine::Error);

  // Of three tiles one is saved: 1001 has flag 0, and 11001 has x = 11, beyond the 10 tiles of a
  // template.
  const std::string saved = writeMapTempltes({{3, {.id = 3, .block = {{1001, 0}, {2002, 1}, {11001, 1}}}}});
  EXPECT_THAT(saved, HasSubstr("block = {[2002] = 1,},"));
}

}  // namespace
