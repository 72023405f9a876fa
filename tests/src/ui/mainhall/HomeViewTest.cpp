/*
 * Tests the city view by touching it: places open their screens, layers move under the finger,
 * signs show jobs and output, and a scene laid on top leaves the view as it was. The constructor
 * fetches the city's data before it opens the view. The static helpers reach the live widgets
 * through hallCom, so they need the view to be on show. tapPlace() scrolls before it taps, while
 * drag() sends raw touches. The last test turns to HallCom's lists of players in shared scenes,
 * which need no city view.
 */
#include <map>
#include <set>

#include "config/GameSystemConfig.h"
#include "config/HomeViewConfig.h"
#include "config/StoryConfig.h"
#include "config/TaskCoreConfig.h"
#include "data/GameSystemCom.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "lib/protocol/Commands.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/SystemFuncType.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/hud/HudCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/HallCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

class HomeViewTest : public PlayTest, public OnScreen {
 protected:
  HomeViewTest() {
    game_.enterScene();
    skipTales();
    Game->slgCom->reqParams();
    Game->ccBuildingCom->reqBuidingsInfo();
    Game->hallCom->openHomeView();
    play();
  }

  // getHomeView() gives null while another scene lies on top, so this must not be called then.
  static HomeView& home() { return *Game->hallCom->getHomeView(); }
  static engine::Widget& widgetOf(int place) { return home().getBuilding(place)->getContener(); }
  static engine::Widget& at(int place, const char* path) {
    return engine::get<engine::Widget>(widgetOf(place), path);
  }
  // The x position of the front layer. It is the negative of the offset: setOffset(700) puts it at
  // -700.
  static float foremost() { return find<engine::Widget>("HomeView", "topFuncPanel").getPositionX(); }
  /// Goes there first, as the player would.
  void tapPlace(int place) {
    home().moveToBuilding(place);
    tap(widgetOf(place));
    play(0.3);
  }
  static engine::Vec2 middleOf(const engine::Widget& widget) {
    // The middle in world coordinates, as touches expect it; the widget's own coordinates start at
    // its corner.
    return widget.convertToWorld({widget.getContentWidth() / 2, widget.getContentHeight() / 2});
  }
  /// A finger that goes down on the widget and moves sideways before it leaves.
  static void drag(const engine::Widget& widget, std::initializer_list<float> ways) {
    // Each way is a step from the last position, so {30, 10} ends 40 to the right and {11, -11}
    // ends where it began. The height stays the same throughout.
    engine::Vec2 finger = middleOf(widget);
    engine::touches().began(0, finger);
    for (const float way : ways) {
      finger.x += way;
      engine::touches().moved({{0, finger}});
    }
    engine::touches().ended(0, finger);
  }
};

TEST_F(HomeViewTest, EveryPlaceOpensItsScreenWithATap) {
  // What a plain tap opens when no jump has come before it. JULINGTAI gives its choice of options
  // here, whereas a jump there leads to another screen.
  const std::map<int, const char*> screens{{E_BUILDING::DONGFU, "CCBuildingLevelUpView"},
                                           {E_BUILDING::JULINGTAI, "CCJuLingTaiOpt"},
                                           {E_BUILDING::GUSHU, "CCBuildingLevelUpView"},
                                           {E_BUILDING::ZIKUANG, "CCBuildingLevelUpView"},
                                           {E_BUILDING::XIANCAO, "CCBuildingLevelUpView"},
                                           {E_BUILDING::XIANQUAN, "CCBuildingLevelUpView"},
                                           {E_BUILDING::TARNPOMELI, "CCBuildingFishOpt"},
                                           {E_BUILDING::PEN, "CCBuildingTechTree"},
                                           {E_BUILDING::BOOK, "CCBuildingTechTree"},
                                           {E_BUILDING::JIJIE, "TavernUI"},
                                           {E_BUILDING::DOUFATAI, "BowListUI"}};
  Game->hudCom->showHudView();  // its buttons lie above the city, but not above what that is tapped by
  play();
  // Every configured place must have a building in the view, also those that aren't tapped below.
  for (const HomeViewConfigRow& row : HomeViewConfig.getRows()) {
    EXPECT_TRUE(home().getBuilding(static_cast<int>(row.id))) << row.name;
  }
  for (const auto& [place, screen] : screens) {
    tapPlace(place);
    EXPECT_TRUE(isOpen(screen)) << screen;
    Game->uiManager->closeAllView();
    play();
    const auto* const name = engine::find<engine::Widget>(widgetOf(place), "namePanel");
    // Some places have no name panel, or a hidden one; for them the tap on the place itself is
    // enough.
    if (!name || !name->isVisible()) continue;
    tap(*name);
    play(0.3);
    EXPECT_TRUE(isOpen(screen)) << screen << " by its name";
    Game->uiManager->closeAllView();
    play();
  }
}

TEST_F(HomeViewTest, ADragMovesTheLayersApartAndOpensNothing) {
  const auto& castle = widgetOf(E_BUILDING::DONGFU);
  const float front = foremost();
  const float far = castle.getWorldPosition().x;
  drag(castle, {30, 10});
  play();
  EXPECT_FALSE(isOpen("CCBuildingLevelUpView"));
  // The finger moves 40, and the front layer goes 40 / 0.325, about 123. The castle's layer goes
  // 0.286 of that, about 35, so the two drift apart.
  EXPECT_NEAR(foremost() - front, 40 / 0.325F, 0.5F);
  EXPECT_NEAR(castle.getWorldPosition().x - far, 40 / 0.325F * 0.286F, 0.5F);

  auto& bubble = at(E_BUILDING::DONGFU, "panTips");
  // Shown by hand, so that the drag can start on the bubble's board whether or not the city has
  // something to tell.
  bubble.setVisible(true);
  const float before = foremost();
  drag(engine::get<engine::Widget>(bubble, "board"), {-40});
  play();
  EXPECT_FALSE(isOpen("CCBuildingLevelUpView"));
  EXPECT_NEAR(before - foremost(), 40 / 0.325F, 0.5F) << "it can be drawn by what hangs there";

  // What decides is how far the finger strayed, not where it ends: 11 away and back is a drag,
  // although the sum is 0. Straying by 6 and ending 3 away, as below, is still a tap.
  drag(castle, {11, -11});  // it came back, but it had moved
  play();
  EXPECT_FALSE(isOpen("CCBuildingLevelUpView"));
  drag(castle, {6, -3});  // no finger keeps quite still
  play();
  EXPECT_TRUE(isOpen("CCBuildingLevelUpView"));
}

TEST_F(HomeViewTest, APlaceOpensOnceForWhoGoesOnTapping) {
  // Every command is answered 1.5 seconds late, while the five taps come half a second apart.
  // Several of them fall into the wait, and one more comes after it, but the screen may open just
  // once.
  for (const auto& [command, answer] : server_->commands) server_->behaviours[command] = {.delay = 1.5};
  home().moveToBuilding(E_BUILDING::SHANMEN);
  // Listens only from here on, so that nothing opened by the constructor is counted.
  const auto opened = listen(GlobalEvent::VIEW_OPEN_EVENT);
  for (int i = 0; i < 5; ++i) {
    tap(widgetOf(E_BUILDING::SHANMEN));
    play(0.5);
  }
  EXPECT_EQ(opened->size(), 1);
}

TEST_F(HomeViewTest, TheLandscapeEndsAtItsEdges) {
  const float width = find<engine::Widget>("HomeView", "topFuncPanel").getContentWidth();
  home().setOffset(0);
  EXPECT_EQ(foremost(), 0);
  home().setOffset(700);
  EXPECT_EQ(foremost(), -700);
  home().setOffset(1e6F);
  // Beyond the end, the right edge of the front layer stops at the right edge of the display, so
  // no gap opens there.
  EXPECT_EQ(foremost(), display().size.width - width);
  // For a place away from the edges, moving means that its middle ends up in the middle of the
  // display, within 1.
  home().moveToBuilding(E_BUILDING::DONGFU);
  EXPECT_NEAR(middleOf(widgetOf(E_BUILDING::DONGFU)).x, display().cx(), 1);
}

TEST_F(HomeViewTest, AJumpPointsAtThePlaceAndItsTapKnowsWhatFor) {
  Game->ccBuildingCom->openMakeSoldierPanel();
  play();
  // The jump has to close the soldiers' screen itself, or the city with the pointed-at place would
  // stay covered.
  Game->ccBuildingCom->jumpToBuilding(E_BUILDING::BOOK, 10100);
  play();
  EXPECT_FALSE(isOpen("CCBuildingMakeSoldier"));
  EXPECT_TRUE(widgetOf(E_BUILDING::BOOK).getChildByName("building_figure"));
  tap(widgetOf(E_BUILDING::BOOK));
  play();
  EXPECT_TRUE(isOpen("CCBuildingTechTree"));
  // The figure has done its work with the tap and must go, or it would point at a place already
  // visited.
  EXPECT_FALSE(widgetOf(E_BUILDING::BOOK).getChildByName("building_figure"));

  // Also when he taps on the sign beside it.
  constexpr int kTower = E_BUILDING::JULINGTAI;
  // The value given to the jump is kept for the tap: with 2 the training ground opens directly,
  // and not the CCJuLingTaiOpt of a plain tap.
  Game->ccBuildingCom->jumpToBuilding(kTower, 2);
  play();
  EXPECT_TRUE(widgetOf(kTower).getChildByName("building_figure"));
  // Here the tap lands on a child of the building. It must use up the jump just as a tap on the
  // building does.
  tap(at(kTower, "upgradePanel/btnCollect"));
  play(0.5);
  EXPECT_TRUE(isOpen("CCBuildingJuLingTai"));
  EXPECT_FALSE(widgetOf(kTower).getChildByName("building_figure"));
}

/// What points at something: the finger of a jump, or one that a screen shows.
const engine::Node* findFinger() {
  // Only nodes that are shown count. If there are several, the last one visited wins, and without
  // any the result is null.
  const engine::Node* finger = nullptr;
  OnScreen::visitShown(*engine::director().getRunningScene(), [&finger](engine::Node& node) {
    if (node.getName() == "zhiyin") finger = &node;
  });
  return finger;
}

TEST_F(HomeViewTest, FingersLeadToWhatEachCoreTaskAsksFor) {
  // What opens in the end, by the system that the task leads to. Names of buildings and magic stand in the
  // tasks' own names.
  constexpr const char* kBuilding = "CCBuildingLevelUpView";
  constexpr const char* kMagic = "CCBuildingTechLevelUp";
  // The keys are the first and last number of a task's Goto. Ways that aren't listed here and
  // don't end in 0 must open a building or a technology whose name the task mentions.
  const std::map<std::pair<int, int>, const char*> others{{{1017, 2}, "CCBuildingMakeSoldier"},
                                                          {{1036, 2}, "CCBuildingJuLingTai"},
                                                          {{22, 2}, "BowUI"},
                                                          {{98, 3}, "CCLingShanUI"}};
  game_.engine.play(4 * 3600.0, 10);  // all jobs are over, and there is something to collect
  for (const int kind : {E_UPGRADE_KIND::BUILDING, E_UPGRADE_KIND::TECH}) {
    // A copy of the jobs, since hurrying one can change the queue while the loop is still running.
    const std::vector<UpgradeJob> jobs = Game->ccBuildingCom->getQueue(kind).getJobs();
    for (const UpgradeJob& job : jobs) Game->ccBuildingCom->hurryUpgrade(kind, job.id);
  }
  play(1);
  Game->uiManager->closeAllView();
  std::set<std::pair<int, int>> followed;
  for (const TaskCoreConfigRow& task : TaskCoreConfig.getRows()) {
    SCOPED_TRACE(task.name);
    // For a Goto with a single number, front() and back() are the same, so both halves of the pair
    // are equal.
    const std::pair way{static_cast<int>(task.Goto.front()), static_cast<int>(task.Goto.back())};
    const bool isOnMap = GameSystemConfig.type(way.first) == E_SYSTEM_TYPE::SLG_MAP;
    // Many tasks may share a way, and each is followed once. Ways to the map are left out before
    // they are noted in `followed`.
    if (isOnMap || !followed.insert(way).second) continue;
    Game->gameSystemCom->Goto(task.Goto);
    // Asked before any play(): a way into the city has its finger at once. Without one the way
    // leads elsewhere, and its screens are only closed again.
    if (!findFinger()) {  // elsewhere
      play(0.3);
      Game->uiManager->closeAllView();
      continue;
    }
    play(0.3);
    // Noted before the finger is followed, because the tap itself may send the request to collect.
    const std::size_t collected = server_.requests(Cmd::collect_output).size();
    while (const engine::Node* const finger = findFinger()) {
      // Touches the spot and not a widget, so whatever lies on top there receives the tap, as it
      // would from a real finger.
      const engine::Vec2 place = finger->getWorldPosition();
      engine::touches().began(0, place);
      engine::touches().ended(0, place);
      play(1);
      // If the tap did nothing, the same node would still be there and the loop would never end.
      // ASSERT leaves the test at that point.
      ASSERT_NE(findFinger(), finger) << "nothing lies below the finger";
    }
    const auto other = others.find(way);
    // A way that ends in 0 asks for collecting, so what counts is a new request and not an open
    // screen.
    if (way.second == 0) {
      EXPECT_GT(server_.requests(Cmd::collect_output).size(), collected);
    } else if (other != others.end()) {
      EXPECT_TRUE(isOpen(other->second));
    } else {
      const char* const path =
          isOpen(kMagic) ? "panMain/panInfo/txtName" : "panMain/panelDetail/infoItem/txtName";
      const std::string name = find<engine::Text>(isOpen(kMagic) ? kMagic : kBuilding, path).getString();
      // The name on the screen must occur in the task's own, which shows that the fingers led to
      // the right building or technology and not merely to the right kind of screen.
      EXPECT_NE(task.name.find(name), std::string::npos) << "it leads to " << name;
    }
    Game->uiManager->closeAllView();
    play(0.3);
  }
}

TEST_F(HomeViewTest, AJobEndsAtItsBuildingAndThenTheOutputIsCollected) {
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const UpgradeQueue& queue = city.getQueue(E_UPGRADE_KIND::BUILDING);
  constexpr int kSpring = 42;  // is on its way from the start
  ASSERT_EQ(queue.getState(kSpring), E_BUILDING_STATE::PROCESSING);
  const int level = city.getBuildingLv(kSpring);
  home().moveToBuilding(E_BUILDING::XIANQUAN);
  // These references are used until the end, also after closeAllView(), so they rely on the city
  // view staying alive through it.
  const auto& bar = at(E_BUILDING::XIANQUAN, "upgradePanel/job");
  const auto& finish = at(E_BUILDING::XIANQUAN, "upgradePanel/btnSpeedUp");
  const auto& collect = at(E_BUILDING::XIANQUAN, "upgradePanel/btnCollect");
  EXPECT_TRUE(bar.isShow());
  EXPECT_FALSE(finish.isShow());

  // Plays just the time left, and the 3 seconds after it let the view notice the end.
  game_.engine.play(queue.getTime(kSpring).left, 10);
  play(3);
  EXPECT_FALSE(bar.isShow());
  EXPECT_FALSE(collect.isShow());  // first things first
  // A finished job comes before output: the button to finish is shown and the one to collect is
  // held back until the level has been taken.
  ASSERT_TRUE(finish.isShow());
  tap(finish);
  play(0.5);
  EXPECT_EQ(city.getBuildingLv(kSpring), level + 1);
  Game->uiManager->closeAllView();  // it tells what the level has brought
  play();

  // Four hours of production, so that there is enough for the collect button to appear.
  game_.engine.play(4 * 3600, 10);
  ASSERT_TRUE(collect.isShow());
  const std::int64_t stored = city.getBuildingTypeOutput(E_BUILDING_TYPE::SPRING);
  const std::int64_t before = city.getResourceNum(E_BUILDING_SOURCE::SPRING);
  const auto isPointedAt = [] {
    return widgetOf(E_BUILDING::XIANQUAN).getChildByName("building_figure") != nullptr;
  };
  // Puts the pointing figure at the place, so that the tap on the button can be seen to remove it.
  home().moveToBuilding(E_BUILDING::XIANQUAN, true, 0);
  EXPECT_TRUE(isPointedAt());
  tap(collect);
  // Checked without a play() in between: the figure goes with the tap itself and doesn't wait for
  // the server's answer.
  EXPECT_FALSE(isPointedAt()) << "also when nothing more fits into the stock";
  play(0.5);
  EXPECT_NEAR(static_cast<double>(city.getResourceNum(E_BUILDING_SOURCE::SPRING) - before),
              static_cast<double>(stored), 200);  // it goes on growing
  EXPECT_FALSE(collect.isShow());
}

TEST_F(HomeViewTest, TheProtagonistIsBusyAfterSoldiersAndHidesInStories) {
  constexpr int kPlace = E_BUILDING::TARNPOMELI;
  // The event is sent directly, without making soldiers on the server. Right after it the tap must
  // open nothing; after 7 more seconds the same tap works again.
  Game->dispatchCustomEvent(GlobalEvent::ON_MAKE_SOLDIER, 10);
  tapPlace(kPlace);
  EXPECT_FALSE(isOpen("CCBuildingFishOpt"));
  play(7);
  tapPlace(kPlace);
  EXPECT_TRUE(isOpen("CCBuildingFishOpt"));
  Game->uiManager->closeAllView();

  // Seen before the story begins, so that its absence afterwards is due to the story.
  EXPECT_TRUE(at(E_BUILDING::DONGFU, "namePanel").isVisible());
  Game->storyCom->openChapterView(StoryConfig.getRows().front());
  play();
  EXPECT_FALSE(widgetOf(kPlace).isVisible());
  EXPECT_FALSE(at(E_BUILDING::DONGFU, "namePanel").isVisible()) << "the city is scenery";
}

TEST_F(HomeViewTest, TheShieldLiesOverTheCastleWhileItLasts) {
  // The shield is a child of the castle's widget that comes and goes, so its presence is looked up
  // anew at each call.
  const auto isShielded = [] { return widgetOf(E_BUILDING::DONGFU).getChildByName("anm_huzhao") != nullptr; };
  EXPECT_FALSE(isShielded());
  Game->ccBuildingCom->reqTurnSafe(8);
  play(3);
  EXPECT_TRUE(isShielded());
  // The 3 seconds before and the second after lie outside these 8 hours, so the last check falls a
  // little past the shield's end.
  game_.engine.play(8 * 3600, 10);
  play(1);
  EXPECT_FALSE(isShielded());
}

TEST_F(HomeViewTest, AfterABattleItIsWhereItWas) {
  // Kept as an address: the same one afterwards shows that the view wasn't built anew when the
  // scene on top went away.
  const HomeView* const before = &home();
  const auto entered = listen(GlobalEvent::ON_ENTER_HOME_VIEW);
  home().setOffset(200);
  engine::director().pushScene(std::make_shared<engine::Scene>());
  play();
  // Tests that nothing is there, because home() would dereference null at this point.
  EXPECT_FALSE(Game->hallCom->getHomeView());
  engine::director().popScene();
  play(1);
  EXPECT_EQ(&home(), before);
  EXPECT_EQ(foremost(), -200);
  // Listening began after the constructor had opened the view, so the one event belongs to the
  // return.
  EXPECT_EQ(entered->size(), 1U);
  tapPlace(E_BUILDING::DONGFU);
  EXPECT_TRUE(isOpen("CCBuildingLevelUpView"));
}

// --- scenes that players share ---

TEST_F(HomeViewTest, PlayersSeeEachOtherWalk) {
  HallCom& hall = *Game->hallCom;
  // Without a number the list exists and is empty. For a scene not yet known the result is null
  // instead, as the end of the test shows.
  EXPECT_TRUE(hall.getDB().getPlayerList()->empty());
  server_.player().league = 7;
  hall.c2sMove({{10.5F, 20.49F}}, 7, GAME_SCENE_TYPE::League);
  play();
  ASSERT_TRUE(hall.getDB().getPlayerList(7));
  ASSERT_EQ(hall.getDB().getPlayerList(7)->size(), 1U);
  const HallPlayer& me = hall.getDB().getPlayerList(7)->front();
  // Positions are rounded to whole numbers: 10.5 becomes 11 and 20.49 becomes 20.
  EXPECT_EQ(me.place.position, engine::Vec2(11, 20));
  EXPECT_EQ(me.id, server_.player().id);
  // A scene's number and kind travel as one value, number * 10 + kind. So 70 is number 7 with kind
  // 0, which isn't the league's, and the list under 7 must stay as it is.
  server_.player().push(11202, engine::Value::record({{"scene", 70}}));
  play();
  EXPECT_EQ(hall.getDB().getPlayerList(7)->size(), 1U) << "another kind of scene with the same number";
  constexpr std::int64_t kLargeId = 500'000'000'000;
  // The value is above 5,000,000,000,000 and doesn't fit into 32 bits, so the number has to come
  // through in 64.
  server_.player().push(11202, engine::Value::record({{"scene", kLargeId * 10 + GAME_SCENE_TYPE::League}}));
  play();
  EXPECT_TRUE(hall.getDB().getPlayerList(kLargeId));

  server_.player().push(11200,
                        engine::Value::record({{"scene", 72}, {"pos", engine::Value::List{30, 40, 2}}}));
  play();
  // The third element of pos is the direction; the first two are the position.
  EXPECT_EQ(hall.getDB().getLastCachMypos()->direction, 2);
  hall.clear();  // the next player starts afresh
  EXPECT_FALSE(hall.getDB().getPlayerList(7));
  EXPECT_FALSE(hall.getDB().getLastCachMypos());
}

}  // namespace
