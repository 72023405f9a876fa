/*
 * Opens, closes and jumps about the world map in a running game with a test server, and checks
 * that exactly one of map and home view is left at the end. Changes of screen take time and are
 * hidden by clouds, so open(), close() and settle() wait for these to go before a test looks. The
 * server's answers to the subscription can be spoiled on purpose, and battles, lost connections
 * and logouts come in between.
 */
#include <gmock/gmock.h>

#include "engine/core/Random.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "server/HomeCity.h"
#include "support/TapTest.h"
#include "types/CommType.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/CCslgMapUI.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

constexpr const char* kMap = "CCslgMapUI";
constexpr const char* kHome = "HomeView";
constexpr const char* kClouds = "CCTranSceneView";
// Tests refuse, delay or silence the answer to this command; while it is refused, the castles of a
// place stay unknown.
constexpr int kSubscribe = 31200;

class SlgMapComTest : public TapTest {
 protected:
  SlgMapComTest() {
    skipTales();
    play(3);
  }

  // Both conditions are needed: the map may count as entered while the clouds still cover it.
  void open(int tile = 0) {
    Game->slgMapCom->openSlgMap(tile);
    until([] { return Game->slgMapCom->isInSlgMap() && !isOpen(kClouds); }, kMap);
  }
  void close() {
    Game->slgMapCom->closeSlgMap();
    until([] { return isOpen(kHome) && !isOpen(kClouds); }, kHome);
  }
  /// As long as anything is under way.
  void settle() {
    // Clouds that are just being called up get a moment to appear; otherwise the wait could end
    // before they are there.
    play(0.1);
    until([] { return !isOpen(kClouds); }, "the end of the clouds");
  }
  // An empty scene on top hides the map as a battle does, and the scene index tells the game which
  // one it is in.
  static void beginBattle() {
    engine::director().pushScene(std::make_shared<engine::Scene>());
    Game->setScenceIdx(SCENCE_ID::BATTLE);
  }
  static void endBattle() { engine::director().popScene(); }
};

TEST_F(SlgMapComTest, TheMapTakesThePlaceOfTheHomeView) {
  open();
  EXPECT_FALSE(isOpen(kHome));
  // Without a tile the map opens on the player's own castle.
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), convertKeyToGrid(Game->slgCom->getSelfPos()));
  bool wasOpen = false;
  Game->slgMapCom->closeSlgMap({this, [&](bool open) { wasOpen = open; }});
  settle();
  EXPECT_TRUE(wasOpen);
  EXPECT_TRUE(isOpen(kHome));
  EXPECT_FALSE(isOpen(kMap));
  EXPECT_FALSE(Game->slgMapCom->isInSlgMap());
  EXPECT_TRUE(Game->slgMapCom->getListenGrid().empty());
  // With no map to close the callback gets false at once, without play() in between, and no clouds
  // come up.
  Game->slgMapCom->closeSlgMap({this, [&](bool open) { wasOpen = open; }});
  EXPECT_FALSE(wasOpen);
  EXPECT_FALSE(isOpen(kClouds));
}

TEST_F(SlgMapComTest, TheWheelZoomsRoundTheMouse) {
  open();
  const auto& map = find<engine::Widget>(kMap, "panMapObject/panContent");
  constexpr engine::Vec2 kMouse{200, 600};
  // The point of the map below the mouse is noted before the zoom; a step of the wheel makes the
  // scale 1.1, and the point may move by less than 0.1.
  const engine::Vec2 below = map.convertToNode(kMouse);
  engine::touches().turnWheel(kMouse, {0, 1});
  EXPECT_NEAR(map.getTotalScaleX(), 1.1F, 1e-4);
  EXPECT_NEAR((map.convertToNode(kMouse) - below).length(), 0, 0.1);
}

TEST_F(SlgMapComTest, AJumpOpensTheMapOrJoinsTheOpening) {
  int arrivals = 0;
  const engine::Callback arrived{this, [&] { ++arrivals; }};
  Game->slgMapCom->jumpToSlgMapPosByKey(100200, arrived);
  play(0.5);
  EXPECT_FALSE(isOpen(kClouds)) << "the player is asked";
  clickOn("ModalDialog", "panel/btn2");
  play(0.3);
  // The map is still opening for 100200 when this jump comes. Its goal replaces the first one, but
  // both callbacks are due, hence two arrivals.
  Game->slgMapCom->jumpToSlgMapPos(300, 50, arrived);
  settle();
  EXPECT_EQ(arrivals, 2);
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), (SlgGrid{300, 50}));
  // On an open map the jump needs neither question nor clouds and is done within 0.1 seconds.
  Game->slgMapCom->jumpToSlgMapPos(20, 30, arrived);
  play(0.1);
  EXPECT_EQ(arrivals, 3);
  EXPECT_EQ(Game->slgMapCom->getCenterGridPos(), (SlgGrid{20, 30}));
}

/// Links in the chat are for everybody, but the button that leads home again opens with the map.
TEST_F(SlgMapComTest, NoLinkLeadsThereBeforeTheMapIsOpen) {
  // The city is founded anew on the server with 1, which is too low for the map; the client learns
  // of it by the request below.
  server::foundCity(server_.player(), 1, server_->now());
  Game->ccBuildingCom->reqBuidingsInfo();
  play();
  Game->slgMapCom->jumpToSlgMapPosByKey(100200, {}, {.atOnce = true});
  play(3);
  EXPECT_FALSE(isOpen(kMap));
  EXPECT_TRUE(isOpen(kHome));
}

TEST_F(SlgMapComTest, ABattleLeavesTheMapAsItWas) {
  open(150150);
  // This is a copy, because the map's own list is emptied while the battle covers it and has to
  // come back the same.
  const auto blocks = Game->slgMapCom->getListenGrid();
  beginBattle();
  play(1);
  EXPECT_TRUE(Game->slgMapCom->getListenGrid().empty());
  // It starts as true, so that the callback alone can make it false.
  bool wasOpen = true;
  Game->slgMapCom->closeSlgMap({this, [&](bool open) { wasOpen = open; }});
  EXPECT_FALSE(wasOpen) << "nobody sees the map";
  endBattle();
  play(0.3);
  EXPECT_EQ(Game->slgMapCom->getListenGrid(), blocks);
  EXPECT_TRUE(Game->slgMapCom->isInSlgMap());
}

/// It asks for nothing by itself on the new connection that he needs then.
TEST_F(SlgMapComTest, ALongTimeInTheBackgroundLeadsHome) {
  constexpr double kLong = 301;
  open();
  engine::events().dispatch(engine::EngineEvent::kBackground);
  // The clock jumps between the two events, so that he has been away for 301 seconds without the
  // test waiting.
  game_.engine.clock().setNow(game_.engine.clock().now() + kLong);
  engine::events().dispatch(engine::EngineEvent::kForeground);
  play(3);
  EXPECT_TRUE(isOpen(kHome));
  EXPECT_FALSE(isOpen(kMap));
  // The map must open again on the new connection, which open() waits for.
  open();
}

TEST_F(SlgMapComTest, WhatWasRefusedIsAskedForAgain) {
  open(150150);
  server_->behaviours[kSubscribe] = {.error = 1};
  const int castle = Game->slgCom->getSelfPos();
  const SlgGrid tile = convertKeyToGrid(castle);
  // The subscription is refused, so nothing is known of the place, although his own castle stands
  // there.
  Game->slgMapCom->jumpToSlgMapPos(tile.x, tile.y);
  play(0.5);
  EXPECT_EQ(Game->slgMapCom->getWorldCastleData(castle), nullptr);
  server_->behaviours.erase(kSubscribe);
  // Nobody asks here; the map has to repeat its request by itself.
  play(1.5);
  EXPECT_NE(Game->slgMapCom->getWorldCastleData(castle), nullptr);
}

/// Whatever comes while the map opens and closes.
TEST_F(SlgMapComTest, InAnyOrderNothingHangsOrStaysBehind) {
  // The fixed seed gives the same steps in each run, so a failure can be repeated; the trace names
  // the step.
  engine::Random chance(11);
  int steps = 0;
  // In order: a normal answer, a refusal, a late answer and none at all.
  const server::GameServer::Behaviour kTroubles[] = {{}, {.error = 1}, {.delay = 1.5}, {.silent = true}};
  const std::function<void()> kSteps[] = {
      [&] { server_->behaviours[kSubscribe] = kTroubles[chance.whole(0, 3)]; },
      [] { Game->slgMapCom->openSlgMap(); },
      [] { Game->slgMapCom->closeSlgMap(); },
      [] { Game->slgMapCom->switchSlgMap(); },
      [&] { Game->slgMapCom->jumpToSlgMapPos(static_cast<int>(chance.whole(1, 400)), 200); },
      [&] {
        // He tries to close and to open the map while a battle covers it.
        beginBattle();
        Game->slgMapCom->closeSlgMap();
        Game->slgMapCom->openSlgMap();
        play(chance.real(0.1, 2));
        endBattle();
      },
      [&] {
        // There may be no connection at this moment, as an earlier step can have closed it.
        if (server_.player().session) server_.session().close();
      },
  };
  for (int i = 0; i < 150; ++i) {
    const auto step = static_cast<std::size_t>(chance.whole(0, std::size(kSteps) - 1));
    SCOPED_TRACE(testing::Message() << "step " << ++steps << ": " << step);
    kSteps[step]();
    play(chance.real(0, 2.5));
    // After ten steps the game gets time to calm down, which makes fifteen checks in 150 steps.
    if (i % 10 != 9) continue;
    // The troubles have to end first, or a silent server could keep the clouds up for good.
    server_->behaviours.clear();
    settle();
    play(8);  // until there is a connection again
    if (isOpen("ComTipUI")) clickOn("ComTipUI", "panContent/btn1");
    play(3);
    // One of the two screens must be open, never both and never neither; the map's own flag has to
    // agree with it.
    ASSERT_NE(isOpen(kMap), isOpen(kHome));
    ASSERT_EQ(Game->slgMapCom->isInSlgMap(), isOpen(kMap));
  }
  if (isOpen(kMap)) close();
  open();
}

TEST_F(SlgMapComTest, ALogoutEndsTheMapAtAnyMoment) {
  // The moments reach from the call itself, before a frame has passed, to four seconds later.
  for (const double moment : {0.0, 0.5, 1.0, 1.5, 2.0, 2.5, 4.0}) {
    SCOPED_TRACE(moment);
    Game->slgMapCom->openSlgMap(100100);
    play(moment);
    Game->logOut();
    play(0.1);
    EXPECT_FALSE(isOpen(kMap));
    EXPECT_FALSE(Game->slgMapCom->isInSlgMap());
    // It is looked at once more after a while, because a late answer or the end of the opening
    // mustn't bring the map back.
    play(3);
    EXPECT_FALSE(isOpen(kMap));
    // The next round needs a game that is connected again, so he goes back to this scene and gets
    // three seconds.
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    Game->closeNetWork();
    play(3);
  }
  open();
}

}  // namespace
