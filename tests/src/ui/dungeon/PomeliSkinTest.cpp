/*
 * Plays the skin panel from tap to store against the test server. The fixture enters the scene,
 * has the server carry out a top-up and a gift claim for the player, and opens the panel. The test
 * then confirms one cell after the other and compares the labels on screen with the item count and
 * the active skin in the client's stores.
 */
#include "data/StringCfgCom.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Widget;

constexpr int kPlain = 4001;
constexpr int kFestive = 4002;

/// Somebody who has the plain skin, and the item for the other twice.
class PomeliSkinTest : public PlayTest, public OnScreen {
 protected:
  PomeliSkinTest() {
    game_.enterScene();
    play(2);  // until all stores are filled
    // The skin is for those who have topped up, and comes with the gift for that.
    server_->perform(server_.player(), 15000, engine::Value::record({{"id", 3}}));
    server_->perform(server_.player(), 15004, engine::Value::record({{"id", 1}}));
    play();
    Game->dungeonCom->openPomeliSkinView();
    play();
  }

  static std::string stateOf(const char* cell) { return find<engine::Text>("PomeliSkin", cell).getString(); }
  static std::int64_t items() { return Game->toolDB->getToolNum(DungeonCom::kSkinItem); }
  // Selecting a cell changes nothing by itself; the confirm button acts on the selection, and the
  // short play lets the answer arrive before anything is checked.
  void choose(const char* cell) {
    tap("PomeliSkin", cell);
    tap("PomeliSkin", "panMain/btnConfirm");
    play(0.3);
  }
};

TEST_F(PomeliSkinTest, TheItemGoesIntoTheSkinThatItBrings) {
  constexpr const char* kPlainCell = "panMain/panSkins/cb4001";
  constexpr const char* kFestiveCell = "panMain/panSkins/cb4002";
  ASSERT_EQ(items(), 2);
  EXPECT_EQ(stateOf("panMain/panSkins/cb4001/labState"), stringCfgCom.content("pomeli_worn"));
  EXPECT_EQ(stateOf("panMain/panSkins/cb4002/labState"), stringCfgCom.content("pomeli_can_activate"));
  EXPECT_FALSE(find<Widget>("PomeliSkin", "panMain/txtTip").isVisible());
  // Confirming the skin already worn must not use an item, so the count stays at 2.
  choose(kPlainCell);
  EXPECT_EQ(items(), 2);

  // With the request refused, the tip appears and the plain skin stays active.
  server_->behaviours[13002].error = 7;
  choose(kFestiveCell);
  EXPECT_TRUE(find<Widget>("PomeliSkin", "panMain/txtTip").isVisible());
  EXPECT_EQ(Game->playerDB->getActPomeliSkinId(), kPlain);

  // The same choice now succeeds and uses one of the two items.
  server_->behaviours.clear();
  choose(kFestiveCell);
  EXPECT_EQ(items(), 1);
  EXPECT_EQ(Game->playerDB->getActPomeliSkinId(), kFestive);
  EXPECT_EQ(stateOf("panMain/panSkins/cb4001/labState"), stringCfgCom.content("pomeli_owned"));
  EXPECT_EQ(stateOf("panMain/panSkins/cb4002/labState"), stringCfgCom.content("pomeli_worn"));
}

}  // namespace
