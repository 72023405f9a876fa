/*
 * Checks what the map remembers of the messages that the server pushes: mines, castles, marching
 * lines, caves and help lines. Most of it is bound to the blocks that the player looks at, which a
 * test sets with onListenGridChange() before it tells of objects there; lines are taken without
 * that. tell() pushes a message and lets it be handled, after which the getters of map_ show the
 * result. What other screens are told is noted by a Listener in the scene.
 */
#include "config/WorldMineConfig.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/UIer.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

using engine::Value;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

/// Notes of what the open screens hear, but for commands.
class Listener : public UIer {
 public:
  Listener() : UIer("Listener") {}
  void notify(const Value& command, const Value& data) override {
    // Commands that aren't text are left out. A record isn't printed, so such an entry ends with
    // the space after its name.
    if (command.isText()) heard.push_back(command.toText() + " " + (data.isRecord() ? "" : data.print()));
  }
  std::vector<std::string> heard;
};

class SlgMapCacheTest : public PlayTest {
 protected:
  void tell(int command, const Value& message) {
    server_.player().push(command, message);
    play();
  }
  // Wraps one record with its position in a list, as the messages about mines, castles and caves
  // carry them.
  static Value at(int pos, Value record = Value::record({})) {
    record.set("pos", pos);
    return Value::list({record});
  }

  // The scene has to be entered before a screen can be added to it. The caller gets the screen to
  // read what it heard, and since it starts empty, earlier messages aren't in it.
  std::shared_ptr<Listener> openListener() {
    game_.enterScene();
    const auto screen = std::make_shared<Listener>();
    screen->addToScene();
    play();
    return screen;
  }

  SlgMapCom& map_ = *Game->slgMapCom;
};

// A key is column * 1000 + row, so this is 12045. The block below is named by its first tile:
// columns 11 to 15 and rows 41 to 45 belong to it, and the next one begins at column 16.
constexpr int kTile = convetGridToKey(12, 45);
constexpr int kBlock = convetGridToKey(11, 41);

TEST_F(SlgMapCacheTest, ForgetsWhatItNoLongerLooksAt) {
  map_.onListenGridChange({kBlock, convetGridToKey(16, 41)});
  tell(31206, Value::record({{"mine_info", at(kTile, Value::record({{"npc_id", 1001}}))}}));
  // Five columns further on, at 17045, the castle stands in the second block.
  tell(31203, Value::record({{"castle_info", at(kTile + 1000 * 5, Value::record({{"name", "lin"}}))}}));
  ASSERT_NE(map_.getWorldMineData(kTile), nullptr);
  EXPECT_EQ(map_.getWorldMineData(kTile)->npc_id, 1001);
  EXPECT_EQ(map_.getWorldMineData(kTile + 1), nullptr);

  // Only the second block is given up, so the castle is forgotten and the mine stays.
  map_.onListenGridChange({kBlock});
  EXPECT_NE(map_.getWorldMineData(kTile), nullptr);
  EXPECT_EQ(map_.getWorldCastleData(kTile + 1000 * 5), nullptr);
  // 399399 was never known; a deletion of such a tile has to pass without harm to the rest of the
  // message.
  tell(31206, Value::record({{"del_mine", Value::list({kTile, 399399})}}));
  EXPECT_EQ(map_.getWorldMineData(kTile), nullptr);

  tell(31203, Value::record({{"castle_info", at(kTile + 1000 * 5, Value::record({{"name", "lin"}}))}}));
  // The block is looked at again before asking, so the missing castle shows that it wasn't stored,
  // not merely that it is out of sight.
  map_.onListenGridChange({kBlock, convetGridToKey(16, 41)});
  EXPECT_EQ(map_.getWorldCastleData(kTile + 1000 * 5), nullptr) << "it came after the player had left";
}

TEST_F(SlgMapCacheTest, LargeObjectsAreFoundByAnyTile) {
  // The test brings its own table: mine 1 covers three tiles by three, mine 2 a single one.
  WorldMineConfig.load("id,size\nint,int\n1,3\n2,1\n");
  map_.onListenGridChange({kBlock});
  tell(31206, Value::record({{"mine_info", at(kTile, Value::record({{"npc_id", 1}}))}}));
  // The position is the corner with the highest column and row. A size of 3 at 12045 reaches back
  // to columns 10 to 12 and rows 43 to 45, nine tiles; column 9 is outside.
  EXPECT_EQ(map_.checkActorBlock(convetGridToKey(10, 43)), kTile);
  EXPECT_EQ(map_.checkActorBlock(convetGridToKey(9, 43)), 0);
  EXPECT_THAT(map_.getActorBlockList(kTile), SizeIs(9));

  // The new mine has the same position, so the nine tiles of the old one have to be released when
  // it is replaced.
  tell(31206, Value::record({{"mine_info", at(kTile, Value::record({{"npc_id", 2}}))}}));
  EXPECT_EQ(map_.checkActorBlock(convetGridToKey(10, 43)), 0) << "a small one stands there now";
  EXPECT_THAT(map_.getActorBlockList(kTile), IsEmpty());
}

TEST_F(SlgMapCacheTest, LinesEndInTheMiddleOfWhatStandsThere) {
  // The last digit of an end is the size of what stands there. With 1 the line begins on the tile
  // itself; with 3 it ends in the middle of columns 10 to 12 and rows 43 to 45, which is 11044.
  const Value line = Value::record(
      {{"id", 7}, {"start_pos", kTile * 10 + 1}, {"end_pos", kTile * 10 + 3}, {"soldier_num", 300}});
  tell(31204, Value::record({{"line_info", Value::list({line})}}));
  const LineInfo* seen = map_.getWorldLineData(7);
  ASSERT_NE(seen, nullptr);
  EXPECT_EQ(seen->start_pos, kTile);
  EXPECT_EQ(seen->end_pos, convetGridToKey(11, 44));
  tell(31204, Value::record({{"bat_del_line", Value::list({7})}, {"line_info", Value::list({line})}}));
  EXPECT_NE(map_.getWorldLineData(7), nullptr) << "it comes back from its fight";
  tell(31204, Value::record({{"del_line", Value::list({7})}}));
  EXPECT_EQ(map_.getWorldLineData(7), nullptr);
}

TEST_F(SlgMapCacheTest, CavesLosePointsAfterTheScreensHaveHeardOfIt) {
  const auto screen = openListener();
  map_.onListenGridChange({kBlock});
  tell(31205,
       Value::record({{"fairy_land_info",
                       at(kTile, Value::record({{"npc_id", 1}, {"left_hp", 50}, {"total_hp", 90}}))}}));
  tell(31207, Value::record({{"pos", kTile}, {"value", 20}}));
  EXPECT_EQ(map_.getWorldCaveData(kTile)->left_hp, 30);
  // 30 points are left, so a loss of 70 stops at 0 instead of going to -40.
  tell(31207, Value::record({{"pos", kTile}, {"value", 70}}));
  EXPECT_EQ(map_.getWorldCaveData(kTile)->left_hp, 0);
  // No cave is known on this tile, so the screens aren't told, and two messages are counted below.
  tell(31207, Value::record({{"pos", kTile + 1}, {"value", 20}}));
  EXPECT_EQ(std::ranges::count(screen->heard, "SLG_CAVE_HP_CHANGE "), 2);
}

TEST_F(SlgMapCacheTest, HelpLinesAreKeptOncePerCastle) {
  const auto line = [](int from, int to) {
    return Value::list({Value::record({{"start_pos", from}, {"end_pos", to}})});
  };
  // 31113 brings the whole list and 31114 changes it. The same line comes by both ways here and
  // must count as one helper.
  tell(31113, Value::record({{"info", line(1001, 2002)}}));
  tell(31114, Value::record({{"add_info", line(1001, 2002)}}));
  EXPECT_EQ(map_.getHelpDesPos(1001), 2002);
  EXPECT_EQ(map_.getHelpersCount(2002), 1);
  map_.clearData();
  EXPECT_EQ(map_.getHelpDesPos(1001), 2002) << "they outlive the map screen";

  const auto screen = openListener();
  tell(31114, Value::record({{"del_info", line(1001, 2002)}}));
  // Both ends are told, since either castle may show the help.
  EXPECT_THAT(screen->heard, ElementsAre("SLG_UPDATE_CASTLE 1001", "SLG_UPDATE_CASTLE 2002"));
  EXPECT_EQ(map_.getHelpersCount(2002), 0);

  tell(31114, Value::record({{"add_info", line(1001, 2002)}}));
  // The whole list replaces the old one: 1001 helps nobody, which is 0, and 2002 has one helper,
  // not two.
  tell(31113, Value::record({{"info", line(3003, 2002)}}));  // after a new login
  EXPECT_EQ(map_.getHelpDesPos(1001), 0);
  EXPECT_EQ(map_.getHelpersCount(2002), 1);
}

}  // namespace
