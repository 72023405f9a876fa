/*
 * Plays guides through from trigger to completion against a test server and checks which step is
 * in progress, whether the mask shows and what the server was asked. The fixture logs in with rows
 * written in this file; a test then pushes trigger ids or calls the executor, and play() lets
 * replies, scrolling and timers happen before the next check. Rows and the executor are global, so
 * the fixture swaps them in and puts them back. One test stands apart from the fixture and
 * compares the regular rows with the layout files on disk.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <map>

#include "config/GuideConfig.h"
#include "engine/core/Format.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/ScrollView.h"
#include "framework/Display.h"
#include "plateform/battle/models/BattleCom.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/SourceFile.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/common/GuideTarget.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/guide/operate/GuideMask.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/HallCom.h"
#include "ui/role/PlayerCom.h"
#include "util/common_util/Nodes.h"

namespace {

using engine::Value;
using engine::Widget;

// Its reply holds "value", the steps that were begun, and "finished", the completed guides. Tests
// replace its handler to invent what the server remembers.
constexpr int kTell = 11020;
// Goes out when a guide is completed, so counting these requests shows how often the server was
// told.
constexpr int kClose = 11022;
constexpr int kTriggers = 11060;

// The first line names the columns and the second gives their types. A condition {8,n} is met by
// the pushed trigger id n, so trigger({5}) begins 9101, while {4,1002} is met when story 1002
// ends. Rows that share "belong" are the steps of one guide, in order: 9101 and 9102 make up guide
// 91. Several tests depend on these ids and on the differences between the rows, so a changed cell
// can break tests further down.
constexpr const char* kRows =
    R"(id,belong,condition,finish_condition,next_view,type,dir,widget,text,windows,sound,force,key,cmplt_close,clear
int,int,ints,any,text,int,int,any,text,ints,path:sound/%s.mp3,int,int,int,int
9101,91,"{8,5}",,roleInfoUI,1,0,"{""HudView"",""panAvatar""}",看这里,,0,0,0,0,0
9102,91,,,,1,0,"{""HudView"",""panAvatar""}",再看看,,0,0,0,0,0
9201,92,"{8,6}",,,2,0,"{""HudView"",""panAvatar""}",#P说#一句,,0,1,1,0,0
9202,92,,,,1,0,"{""HudView"",""panAvatar""}",只能点这里,,0,1,1,0,0
9301,93,"{4,1002}",,,1,0,"{""HudView"",""panAvatar""}",等故事,,0,0,0,0,1
9302,93,,,,1,0,"{""HudView"",""panAvatar""}",故事之后,,0,0,0,0,1
9401,94,"{8,9}",,,1,0,"{""HomeView"",""guShuPanel""}",大树在这里,,0,0,0,0,0
10301,103,,,,2,0,"{""battle_main"",""Panel_bottom""}",法宝,,0,1,1,0,0
10302,103,,,,1,0,"{""HudView"",""panAvatar""}",回家再看,,0,0,0,0,0
)";

/// In the home view, with guides of the test's own.
class OperateTest : public PlayTest, public OnScreen {
 protected:
  // Stories are skipped before the scene opens, so that none plays over the guides under test.
  OperateTest() {
    skipTales();
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play(3);  // until it is known how far the player is
    login();
  }
  // GuideConfig outlives the fixture, so load() without text brings the regular rows back for
  // whatever runs next in this process.
  ~OperateTest() override {
    Game->opCom->clear();
    GuideConfig.load();
  }

  // Clearing comes first so that nothing done earlier is carried over, and the rows are in place
  // before the server's reply is interpreted. Tests of a mere reconnection call c2sGetGuideData()
  // without clear(), because the outcome differs.
  void login() {
    guides().clear();
    GuideConfig.load(kRows);
    guides().c2sGetGuideData();
    play(0.3);
  }
  /// With these steps begun and no guide completed.
  void loginAt(const Value::List& steps) {
    // The steps are captured by copy because the handler outlives this call. It stays installed,
    // so later queries in the same test get this answer too, until another handler replaces it.
    server_->commands[kTell] = [steps](server::Player&, const Value&) {
      return Value::record({{"value", steps}, {"finished", Value::List{}}});
    };
    login();
  }
  static OperateExecutor& guides() { return *Game->opCom; }
  // The ids arrive as a push from the server, not as a direct call, so time has to pass before the
  // executor has seen them.
  void trigger(const Value::List& triggers) {
    server_.player().push(kTriggers, Value::record({{"ids", triggers}}));
    play(0.3);
  }
  static bool isMaskShown() {
    // The first condition guards the second: the layer is dereferenced only when the mask is open.
    // An open mask may still be hidden, which is what covered or silenced steps look like.
    return isOpen("GuideMask") && Game->uiManager->getLayer("GuideMask")->isShow();
  }
  static Widget& avatar() { return find<Widget>("HudView", "panTop/panAvatar"); }
  // Sends the ordinary query once more, with a callback that copies the reply. It is meaningful
  // when login() was used, since after loginAt() the invented handler would answer.
  Value stepsAtServer() {
    Game->opCom->c2sGetGuideData({this, [this](const Value& reply) { told_ = reply; }});
    play(0.3);
    return told_["value"];
  }

  // Filled by the callback during play() and read afterwards, so it has to live outside the
  // lambda.
  Value told_;
};

TEST_F(OperateTest, AStepEndsWhenTheScreenThatItLeadsToIsInFront) {
  EXPECT_FALSE(isMaskShown());
  // No row waits for 7, so an id without a guide must not keep 5 from starting 9101.
  trigger({7, 5});
  EXPECT_EQ(guides().getCurGuideId(), 9101);
  ASSERT_TRUE(isMaskShown());
  // Row 9101 names roleInfoUI as its next_view. The tap opens that screen, which ends the step and
  // moves on to 9102. As 9102 points into the HUD, now covered, it is in progress without a mask
  // until the screen closes.
  tap(avatar());
  play(0.3);
  EXPECT_TRUE(isOpen("roleInfoUI"));
  EXPECT_TRUE(guides().isDoing(9102));
  EXPECT_FALSE(isMaskShown()) << "its screen is covered";
  Game->uiManager->closeAllView();
  play(0.3);
  ASSERT_EQ(guides().getCurGuideId(), 9102);
  // 9102 is the last row of guide 91, so ending it completes the guide and sends one close
  // request.
  tap(avatar());
  play(0.3);
  EXPECT_TRUE(guides().hasCompleted(91));
  EXPECT_TRUE(isOpen("roleInfoUI")) << "the tap does what it always does";
  EXPECT_EQ(server_.requests(kClose).size(), 1);
  EXPECT_EQ(stepsAtServer(), Value(Value::List{}));
  trigger({5});
  EXPECT_FALSE(guides().isDoing(9101)) << "a guide comes once";
}

TEST_F(OperateTest, WhatAGuidePointsAtIsBroughtBackIntoViewOnceItHasBeenCovered) {
  HomeView& home = *Game->hallCom->getHomeView();
  // Asks about the building's own container, so it tells where the tree is and not whether the
  // mask points at it.
  const auto isInView = [&home] {
    return common_util::isInScreen(home.getBuilding(E_BUILDING::GUSHU)->getContener());
  };
  trigger({9});
  play(1);
  ASSERT_TRUE(isInView());
  // Opens the role screen over the home view. The step is not ended by that, and its mask hides.
  tap(avatar());
  play(0.3);
  ASSERT_FALSE(isMaskShown());
  // An offset this large moves the tree off the screen while the mask is hidden. The guide has to
  // notice on its return that its target has moved, as it cannot rely on the scrolling done when
  // the step began.
  home.setOffset(1e6);  // as stories do
  ASSERT_FALSE(isInView());
  Game->uiManager->closeAllView();
  play(1);
  EXPECT_TRUE(isMaskShown());
  EXPECT_TRUE(isInView());
}

TEST_F(OperateTest, OneArrowPointsAtAThing) {
  // Walks the whole running scene but counts shown nodes only, so a finger that exists and is
  // hidden does not count.
  const auto countFingers = [] {
    int count = 0;
    visitShown(*engine::director().getRunningScene(),
               [&count](const engine::Node& node) { count += node.getName() == "zhiyin" ? 1 : 0; });
    return count;
  };
  // The building module puts up a finger of its own, independent of guides. With a guide on the
  // same tree there would be two pointers, so this one has to give way, whether it came before the
  // guide or is asked for during it.
  const auto pointAtTree = [this] {
    Game->ccBuildingCom->jumpToBuilding(E_BUILDING::GUSHU, 1);
    play(0.3);
  };
  pointAtTree();
  EXPECT_EQ(countFingers(), 1);
  trigger({9});
  ASSERT_TRUE(isMaskShown());
  EXPECT_EQ(countFingers(), 0) << "the guide points at the tree itself";
  pointAtTree();
  EXPECT_EQ(countFingers(), 0);
  // Once guides are silent the finger comes back without another jump, so the request for it must
  // have been kept while the guide was pointing.
  guides().setGuideEnabled(false);
  guides().requestUpdate();
  play(0.3);
  EXPECT_EQ(countFingers(), 1);
}

TEST_F(OperateTest, ATapGoesOnAfterAMomentAndAForcedStepLeavesOnlyItsWidget) {
  trigger({6});
  ASSERT_EQ(guides().getCurGuideId(), 9201);
  // This tap comes about 0.3 seconds after the step began and must be ignored, so that a player
  // who happens to be tapping does not miss the words. The one after a further 0.6 seconds counts.
  engine::touches().began(0, {1, 1});
  engine::touches().ended(0, {1, 1});
  play(0.1);
  EXPECT_TRUE(guides().isDoing(9201)) << "too early";
  play(0.5);
  tap(avatar());
  play(0.1);
  ASSERT_TRUE(guides().isDoing(9202));
  // The tap that ended 9201 landed on the avatar but did not reach it.
  EXPECT_FALSE(isOpen("roleInfoUI"));
  // Step 9202 has force set: a tap on another entry is swallowed and ends nothing, while the tap
  // on its own widget passes through and completes guide 92.
  tap("HudView", "panBottom/pan6");
  play(0.3);
  EXPECT_FALSE(isOpen("ToolUI"));
  tap(avatar());
  play(0.3);
  EXPECT_TRUE(isOpen("roleInfoUI"));
  EXPECT_TRUE(guides().hasCompleted(92));
}

TEST_F(OperateTest, StepsThatWereLeftGoOnBeginAnewOrWait) {
  // Guide 91 goes on at 9102 where it was left. Guide 92, left at 9202, starts over at 9201. Guide
  // 93, left at 9302, does nothing for now, and 999 matches no row. Where nothing is expected,
  // 9301 serves as the step that must not be running.
  const struct {
    int left;
    Value::List now;
  } cases[] = {{9102, {9102}}, {9202, {9201}}, {9302, {}}, {999, {}}};
  for (const auto& [left, now] : cases) {
    loginAt({left});
    EXPECT_EQ(guides().isDoing(now.empty() ? 9301 : now[0].toInt<int>()), !now.empty()) << left;
  }
  // Story 1002 is the condition of 9301, so its end is what guide 93 begins with.
  Game->dispatchCustomEvent(GlobalEvent::on_story_end, 1002);
  EXPECT_TRUE(guides().isDoing(9301));
}

TEST_F(OperateTest, GuidesKeepSilentWhileABattleSaysSoAndSpeakAgainAfterALogout) {
  trigger({5});
  // Silencing hides the mask but keeps the step. clear() has to lift the silence as well,
  // otherwise a logout in the middle of a battle would leave the next login without guides.
  guides().setGuideEnabled(false);
  play(0.1);
  EXPECT_FALSE(isMaskShown());
  EXPECT_TRUE(guides().isDoing(9101));
  guides().clear();
  guides().c2sGetGuideData();
  play(0.3);
  EXPECT_TRUE(isMaskShown());
}

TEST_F(OperateTest, ABattleNeverWaitsForAGuideThatCannotShow) {
  // Counts how often the battle was told to go on. When onAttAtk() or onFuryMax() returns false
  // the battle goes on by itself and the callback stays unused; when it returns true the battle
  // waits, and the callback has to come exactly once.
  int goneOn = 0;
  const engine::Callback goOn{this, [&goneOn] { ++goneOn; }};
  EXPECT_FALSE(guides().onAttAtk(goOn, true)) << "no battle is open";
  EXPECT_FALSE(guides().onFuryMax(goOn)) << "there is no such row";

  loginAt({});
  Game->dungeonCom->getDB().appendBeatId(70);
  Game->battleCom->queryTestBattle();
  // Both waits are bounded, so a battle that fails to open ends in a failed check and not in an
  // endless loop.
  for (int i = 0; i < 100 && !isOpen("BattleView"); ++i) play();
  const Widget& panel = find<Widget>("BattleView", "Panel_forclip/Panel_bottom");
  for (int i = 0; i < 200 && !panel.isShow(); ++i) play();
  EXPECT_FALSE(guides().onAttAtk(goOn, false));
  ASSERT_TRUE(guides().onAttAtk(goOn, true));
  play();
  EXPECT_EQ(goneOn, 0);
  // Hides the widget that 10301 points at. The guide cannot show any more, so within 0.6 seconds
  // it has to release the battle.
  find<Widget>("BattleView", "Panel_forclip/Panel_bottom").setVisible(false);
  play(0.6);
  EXPECT_EQ(goneOn, 1);

  find<Widget>("BattleView", "Panel_forclip/Panel_bottom").setVisible(true);
  // The step was given up and not completed, so it can begin again.
  ASSERT_TRUE(guides().onAttAtk(goOn, true));
  // Leaving the battle drops the step without the callback, as there is no battle left to
  // continue. The count therefore stays at 1.
  Game->battleCom->exitBat();
  play(1);
  EXPECT_FALSE(guides().isDoing(10301));
  EXPECT_EQ(goneOn, 1) << "the battle is gone";
}

TEST_F(OperateTest, WhatWasReadWithoutAConnectionIsOver) {
  loginAt({});
  trigger({6});
  // The close request gets no answer, as if the connection had gone. Both steps are still read to
  // the end locally.
  server_->behaviours[kClose].silent = true;
  guides().nextGuide(9201);
  guides().nextGuide(9202);
  play(0.3);
  ASSERT_TRUE(guides().hasCompleted(92));
  server_->behaviours.clear();
  // The server still believes that 9202 is in progress. What the client has completed takes
  // precedence: no step restarts, and the close request is sent a second time.
  server_->commands[kTell] = [](server::Player&, const Value&) {
    return Value::record({{"value", Value::List{9202}}, {"finished", Value::List{}}});
  };
  guides().c2sGetGuideData();
  play(0.3);
  EXPECT_FALSE(guides().isDoing(9201));
  EXPECT_FALSE(isMaskShown());
  EXPECT_EQ(server_.requests(kClose).size(), 2) << "the server learns of it";
}

TEST_F(OperateTest, AfterABreakOfTheConnectionTheStepIsTheSame) {
  loginAt({});
  trigger({6});
  guides().nextGuide(9201);
  server_->commands[kTell] = [](server::Player&, const Value&) {
    return Value::record({{"value", Value::List{9202}}, {"finished", Value::List{}}});
  };
  // There is no clear() before this query, which is what distinguishes a reconnection from a
  // login. After a login, the same answer from the server leads back to 9201.
  guides().c2sGetGuideData();
  play(0.3);
  EXPECT_TRUE(guides().isDoing(9202)) << "a new login would begin at 9201";
}

TEST_F(OperateTest, AListGoesOnceToTheRecordThatAGuideMeans) {
  Game->deployCom->openDeployUI({.dup_id = 1});
  play(0.3);
  auto& companions = find<engine::ScrollView>("NewDeployUI", "panMain/lv_attendant");
  // Makes sure that some companion lies outside the visible part, whatever the size of the list.
  companions.setContentHeight(100);  // less than one row
  // A companion's tid is also the tag of its card. The card may not have been created yet or may
  // exist out of view; both count. Companions already deployed are left out.
  const auto isOutOfView = [](const AttendantPtr& companion) {
    const auto* const card = getWidgetByTag(*Game->uiManager->getLayer("NewDeployUI"), companion->tid);
    return !Game->deployDB->checkIsInDeploy(companion->tid) && !(card && card->isShow());
  };
  const auto& all = Game->attendantDB->getAttendantsList();
  const auto last = std::ranges::find_if(all, isOutOfView);
  // Must come before (*last) is dereferenced below.
  ASSERT_NE(last, all.end());
  // The appended row repeats the id 9401 from kRows, and the test counts on it taking that row's
  // place. Its widget is a number, the companion's tid, and not a name.
  GuideConfig.load(
      kRows +
      engine::formatText(R"(9401,94,"{8,9}",,,1,0,"{""newDeployUI"",%d}",这里,,0,0,0,0,0)", (*last)->tid));
  trigger({9});
  EXPECT_EQ(guides().getCurGuideId(), 9401);
  EXPECT_GT(companions.getOffset().y, 0);
  // Scrolling back takes the card out of view. The guide scrolls once per step, so it must not
  // pull the list down again, and it reports no current step while it has nothing to point at.
  companions.jumpTo({0, 0});
  play(0.3);
  EXPECT_EQ(companions.getOffset().y, 0) << "the player is free to scroll";
  EXPECT_EQ(guides().getCurGuideId(), 0);
}

/// Whoever renames a widget learns here that a guide points at it.
TEST(GuideRowsTest, PointAtWidgetsThatTheirLayoutsHave) {
  TestGame game;
  GuideConfig.load();
  std::map<std::string, std::string> layouts;
  const std::filesystem::path root = besideTest(__FILE__, "../../../../res/ui");
  for (const auto& file : std::filesystem::recursive_directory_iterator(root)) {
    // The path below the root keeps its folders and gets the extension csb, the form in which
    // layouts are loaded. The map's key is the bare file name, which is how rows refer to a
    // screen.
    const std::string path = "ui/" + file.path().lexically_relative(root).replace_extension("csb").string();
    layouts[file.path().stem().string()] = path;
  }
  for (const GuideConfigRow& step : GuideConfig.getRows()) {
    for (const std::string& screen : {step.widget[0].toText(), step.next_view})
      EXPECT_TRUE(screen.empty() || layouts.contains(screen)) << step.id << ": " << screen;
    if (!step.widget[1].isText()) continue;  // many numbers are given by code
    const auto layout = engine::layouts().load(layouts[step.widget[0].toText()]);
    // The visitor returns false at the wanted name, which stops the walk and makes
    // traverseChildren() return false. A completed walk thus means that the widget is absent,
    // hence the negation.
    const bool isThere = !layout->traverseChildren(
        [&step](engine::Node& node) { return node.getName() != step.widget[1].toText(); });
    EXPECT_TRUE(isThere) << step.id << ": " << step.widget[1].toText();
  }
}

TEST_F(OperateTest, ABattleExplainsItselfOnceThoughTheGuideGoesOnAtHome) {
  int goneOn = 0;
  const engine::Callback goOn{this, [&goneOn] { ++goneOn; }};
  loginAt({});
  Game->dungeonCom->getDB().appendBeatId(70);
  Game->battleCom->queryTestBattle();
  for (int i = 0; i < 100 && !isOpen("BattleView"); ++i) play();
  const Widget& panel = find<Widget>("BattleView", "Panel_forclip/Panel_bottom");
  for (int i = 0; i < 200 && !panel.isShow(); ++i) play();
  ASSERT_TRUE(guides().onAttAtk(goOn, true));
  // Moves from the battle step 10301 to 10302, which points into the HUD. The battle is released
  // once, and a second onAttAtk() must neither make it wait nor set the guide back to 10301.
  guides().nextGuide(10301);
  play(0.6);
  EXPECT_EQ(goneOn, 1);
  EXPECT_TRUE(guides().isDoing(10302));
  EXPECT_FALSE(guides().onAttAtk(goOn, true));
  EXPECT_TRUE(guides().isDoing(10302));
}

/// A pointer to a narrow or a wide widget, anywhere on the screen.
TEST_F(OperateTest, TheWordsOfAPointerStandBesideItsWidget) {
  trigger({5});
  auto& mask = *static_cast<GuideMask*>(Game->uiManager->getLayer("GuideMask"));
  const auto& board = engine::get<Widget>(mask.getRoot(), "panel/pan/board");
  // Takes the lower left corner in world coordinates and the unscaled content size, so it fits
  // only nodes that are not scaled.
  const auto areaOf = [](const engine::Node& node) {
    const engine::Vec2 low = node.convertToWorld({0, 0});
    return engine::Rect{low.x, low.y, node.getContentWidth(), node.getContentHeight()};
  };
  const engine::Size screen = display().size;
  // It has no parent, so its position is already a position on the screen.
  Widget target;
  for (const engine::Size size : {engine::Size{60, 60}, {110, 150}, {260, 84}, {600, 60}}) {
    target.setContentSize(size);
    // The bounds keep the target wholly on the screen. On one 640 wide, the widget of width 600
    // would be tried at x 0, 20 and 40.
    for (float x = 0; x <= screen.width - size.width; x += 20) {
      for (float y = 0; y <= screen.height - size.height; y += 20) {
        target.setPosition({x, y});
        mask.focusWidget(*GuideConfig.find(9101), target);
        const engine::Rect words = areaOf(board);
        const engine::Rect widget = areaOf(target);
        // Two rectangles are apart when they do not overlap on at least one axis. Touching counts
        // as apart: a target from 0 to 60 allows words that start at 60.
        const bool isApart = words.x >= widget.x + widget.width || widget.x >= words.x + words.width ||
                             words.y >= widget.y + widget.height || widget.y >= words.y + words.height;
        const bool isOnScreen = words.x >= 0 && words.y >= 0 && words.x + words.width <= screen.width &&
                                words.y + words.height <= screen.height;
        ASSERT_TRUE(isApart && isOnScreen) << x << "," << y << " " << size.width << "x" << size.height;
      }
    }
  }
}

}  // namespace
