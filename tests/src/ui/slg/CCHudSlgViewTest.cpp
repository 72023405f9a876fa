/*
 * Drives the controls that lie over the open map: the fields for coordinates, the pointer to the
 * player's castle and the treasure compass. Each test starts on the map, after the constructor has
 * waited for the transition to end, and moves the view by tapping or through slgMapCom. The
 * results are read from the widgets, the centre tile of the map and the requests counted by the
 * server.
 */
#include "config/WorldFairyLandConfig.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/Display.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

using engine::Text;
using engine::TextField;
using engine::Value;
using engine::Widget;

constexpr const char* kHud = "CCHudSlgView";

/// The controls over the open map.
class CCHudSlgViewTest : public TapTest {
 protected:
  CCHudSlgViewTest() {
    skipTales();
    play(3);
    Game->slgMapCom->openSlgMap();
    // Being in the map isn't enough: while CCTranSceneView is still open it could take the taps
    // meant for the controls.
    until([] { return Game->slgMapCom->isInSlgMap() && !isOpen("CCTranSceneView"); }, kHud);
  }
  // A field takes text only once it is attached to the input method, and the text arrives as an
  // engine event, as from a keyboard.
  static void type(const char* path, const char* text) {
    tap(kHud, path);
    find<TextField>(kHud, path).attachWithIME();
    engine::events().dispatch(engine::EngineEvent::kTextTyped, text);
  }
  static std::string textOf(const char* path) { return find<Text>(kHud, path).getString(); }
  static bool isShown(const char* path) { return find<Widget>(kHud, path).isShow(); }
};

TEST_F(CCHudSlgViewTest, LeadsToTheTypedTileAndBackToTheCastle) {
  constexpr const char* kCastle = "panZuoBiaoFrame/pan_zuobiao";
  // The pointer is there only while the castle is out of view, so it shows after the jump and
  // hides again on the return.
  EXPECT_FALSE(isShown(kCastle)) << "it is in view";
  type("panNav/imgPos/tfX", "999");
  type("panNav/imgPos/tfY", "399");
  clickOn(kHud, "panNav/imgbg");
  // 999 lies beyond the map and is cut to its last column, 400; 399 is within it and stays.
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), (SlgGrid{400, 399}));
  EXPECT_TRUE(isShown(kCastle));
  clickOn(kHud, kCastle);
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), convertKeyToGrid(Game->slgCom->getSelfPos()));
  EXPECT_FALSE(isShown(kCastle));
}

TEST_F(CCHudSlgViewTest, NothingCoversWhatThePlayerJumpsTo) {
  const auto jumpTo = [this](int x, int y) {
    Game->slgMapCom->jumpToSlgMapPos(x, y, {}, true);
    play(1);
  };
  const engine::Vec2 middle = display().center();
  const SlgGrid home = convertKeyToGrid(Game->slgCom->getSelfPos());
  const Widget& pointer = find<Widget>(kHud, "panZuoBiaoFrame/pan_zuobiao");
  // Far enough from home in several directions for the pointer to show, each time at another place
  // on the screen.
  for (const auto& [x, y] : {std::pair{15, -15}, {-15, 15}, {15, 15}, {-15, -15}, {20, -10}}) {
    jumpTo(home.x + x, home.y + y);
    ASSERT_TRUE(pointer.isShow());
    for (const SlgGrid& near : {SlgGrid{0, 0}, {1, -1}, {-1, 1}, {1, 0}, {0, 1}}) {
      // The difference of two layout positions is the way from one tile to its neighbour. Added to
      // the middle of the screen, it gives the point where that neighbour is seen; {0, 0} is the
      // centre tile itself.
      const engine::Vec2 way = converMapGridToLayout(near.x, near.y) - converMapGridToLayout(0, 0);
      EXPECT_FALSE(pointer.contains(middle + way)) << x << ", " << y;
    }
  }

  const auto& cave = *WorldFairyLandConfig.find(4);
  jumpTo(static_cast<int>(cave.pos[0]), static_cast<int>(cave.pos[1]));
  const Text* name = nullptr;
  // The label is found by its text among the nodes on show, so it stays null if the name isn't
  // visible at all.
  visitShown(Game->uiManager->getLayer("CCslgMapUI")->getRoot(), [&](engine::Node& node) {
    const auto* const text = dynamic_cast<const Text*>(&node);
    if (text && text->getString() == cave.sName) name = text;
  });
  ASSERT_TRUE(name);
  // World y grows upwards: the upper edge of the name has to be lower than the bottom edge of
  // panNav.
  const float top = name->convertToWorld({0, name->getContentHeight()}).y;
  EXPECT_LT(top, find<Widget>(kHud, "panNav").convertToWorld({0, 0}).y);
}

TEST_F(CCHudSlgViewTest, ComesAndGoesWithTheMap) {
  EXPECT_TRUE(isOpen(kHud));
  Game->slgMapCom->closeSlgMap();
  until([] { return isOpen("HomeView"); }, "HomeView");
  play(0.1);
  EXPECT_FALSE(isOpen(kHud));
}

TEST_F(CCHudSlgViewTest, TheCompassCoolsOnceTheServerAgrees) {
  constexpr const char* kTip = "panMapTreasure/panTips/labGuideTips";
  constexpr int kHunt = 31160;
  // The map item must be in the bag before its use is asked for, and the compass appears once the
  // server has answered.
  setAmount(E_ROLE_ATTR_TYPE::TOOL, TREASURE_MAP_ITEM.front(), 1);
  play();
  Game->slgCom->reqUseTreasureMapId(TREASURE_MAP_ITEM.front());
  until([] { return isShown("panMapTreasure"); }, "the compass");
  // Where the treasure is far away.
  const SlgGrid treasure = convertKeyToGrid(Game->slgCom->getTreasurePos());
  // The jump goes to the far side: from x = 201 to 20, from x = 200 to 380, so at least 180 tiles
  // lie between.
  Game->slgMapCom->jumpToSlgMapPos(treasure.x > 200 ? 20 : 380, treasure.y);
  play(1.5);
  // The text before any use. As long as it is unchanged, the compass hasn't begun to cool.
  const std::string ready = textOf(kTip);
  clickOn(kHud, "panMapTreasure/btnMin");
  Game->notify(GlobalEvent::BEGIN_DIG_SLGTREASURE);  // by a tap on the treasure, at the edge of the screen
  play(4);
  EXPECT_EQ(textOf(kTip), ready) << "he hasn't seen the compass, so it isn't used yet";
  EXPECT_TRUE(isShown("panMapTreasure"));

  // A refused request must leave the compass ready, however much time passes afterwards.
  server_->behaviours[kHunt] = {.error = 1};
  clickOn(kHud, "panMapTreasure");
  play(9);
  EXPECT_EQ(textOf(kTip), ready);
  server_->behaviours.clear();
  const auto uses = server_.requests(kHunt).size();
  clickOn(kHud, "panMapTreasure");
  // Hiding the compass and bringing it back while it opens must not start a second use. Both taps
  // together may add just one request.
  clickOn(kHud, "panMapTreasure/btnMin");
  Game->notify(GlobalEvent::OPEN_TREASURE_GUIDE);  // as its entry does
  play();
  EXPECT_TRUE(isShown("panMapTreasure"));
  clickOn(kHud, "panMapTreasure");
  play(4);
  EXPECT_EQ(server_.requests(kHunt).size(), uses + 1) << "it was opening already";
  EXPECT_NE(textOf(kTip), ready);
  EXPECT_TRUE(isShown("panMapTreasure/imgPointer"));

  Game->slgMapCom->jumpToSlgMapPos(treasure.x, treasure.y);
  play(1);
  // Now the treasure is in view, so a tap puts the compass away instead of turning it, and at most
  // one request may follow.
  const auto digs = server_.requests(kHunt).size();
  clickOn(kHud, "panMapTreasure");
  EXPECT_FALSE(isShown("panMapTreasure")) << "it is time to dig";
  EXPECT_LE(server_.requests(kHunt).size(), digs + 1);
}

}  // namespace
