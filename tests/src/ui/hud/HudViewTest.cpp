/*
 * Checks the main screen's entries, modes, counters and animations by tapping it and by changing
 * data on a test server. openHud() shows the HUD alone, while enterHome() goes through the real
 * home scene and clears away its announcements. Several tests compare a text before and after an
 * event, since the actual numbers belong to the server's test data. Many hinge on whether the HUD
 * is covered, hidden or below another scene, because that decides when it takes in news.
 */
#include <algorithm>

#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/anim/Skeleton.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/ChatType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/chat/ChatCom.h"
#include "ui/common/GuideTarget.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/hud/HudCom.h"
#include "ui/hud/HudEvents.h"
#include "ui/hud/HudView.h"
#include "ui/mail/MailDB.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Nodes.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;

constexpr const char* kHud = "HudView";
// Counted to see on which connection missed messages are asked for.
constexpr int kMissedChat = 12003;

class HudViewTest : public PlayTest, public OnScreen {
 protected:
  // The HUD comes up without a home scene and its stories, which suffices where only the HUD
  // matters. The first wait has to precede showHudView(), since the entries depend on which
  // systems are open.
  void openHud() {
    game_.enterScene();
    play(5);  // until it is known what is open
    hud_.showHudView();
    play(1);
  }
  void enterHome() {
    skipTales();
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play(5);
    // What has just opened is announced, one after another.
    for (int i = 0; i < 20; ++i) {
      Game->uiManager->closeAllView();
      play(0.2);
    }
  }
  // An empty path gives the root of the HUD, which some tests use to walk or count its children.
  static Widget& at(const char* path) { return find<Widget>(kHud, path); }
  static std::string textOf(const char* path) { return find<Text>(kHud, path).getString(); }

  /// Each opens a screen, or says by a toast why not.
  void tapAllEntries() {
    // The entries are collected before any is tapped, because a tap may change the tree that is
    // being walked. Check boxes only fold lists, and two panels are touchable without opening
    // anything, so they are left out.
    std::vector<const Widget*> entries;
    at("").traverseChildren([&](engine::Node& node) {
      const auto* widget = dynamic_cast<Widget*>(&node);
      const bool isEntry = widget && widget->isTouchEnabled() && widget->isShow() &&
                           !dynamic_cast<const engine::CheckBox*>(widget) && widget->getName() != "panBar" &&
                           widget->getName() != "panDaohang";
      if (isEntry) entries.push_back(widget);
      return true;
    });
    // Guards against a filter that lets nothing through, in which case the loop would pass without
    // checking anything.
    EXPECT_GT(entries.size(), 12U);
    for (const Widget* entry : entries) {
      // A fresh listener for each entry, so that a view opened by an earlier tap is not credited
      // to this one. Toasts are views as well and therefore count as an answer.
      const auto opened = listen(GlobalEvent::VIEW_OPEN_EVENT);
      tap(*entry);
      play(0.5);
      EXPECT_FALSE(opened->empty()) << entry->getName() << " in " << entry->getParent()->getName();
      Game->uiManager->closeAllView();
      // The map is closed by a call of its own and not by closeAllView().
      Game->slgMapCom->closeSlgMap();
      play(3);  // toasts go
    }
  }

  HudCom& hud_ = *Game->hudCom;
};

// --- the entries ---

TEST_F(HudViewTest, EveryEntryAnswersATap) {
  openHud();
  EXPECT_TRUE(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SHOP));
  tapAllEntries();
}

TEST_F(HudViewTest, LockedEntriesAnswerToo) {
  becomeNewcomer();
  play(5);
  Game->playerCom->c2sCreateRole(1, "青衣");
  play();
  enterHome();
  EXPECT_FALSE(Game->gameSystemCom->isOpenBySystemId(E_SYSTEM_ID::SHOP));
  EXPECT_TRUE(at("panBottom/panSides/pan5/btn5/imgLock").isVisible());
  EXPECT_FALSE(at("panFunc").isVisible());
  EXPECT_FALSE(at("panBottom/pan9").isVisible()) << "friends come later";
  for (const char* entry : {"panBottom/panSides/pan5/btn5", "panBottom/pan11/btn11"}) {
    tap(kHud, entry);
    play(0.2);
    EXPECT_TRUE(isOpen("TipsView")) << entry;
    // The toast has to be gone before the next tap, or the next check would find this one and
    // prove nothing.
    play(3);
  }
  EXPECT_FALSE(isOpen("TaskView"));
  tap(kHud, "panBottom/pan1/btn1");  // the first stages are always open
  play(1);
  EXPECT_TRUE(isOpen("CCDupView"));
}

TEST_F(HudViewTest, GuidesFindEntriesByTheirNumber) {
  openHud();
  // The button's tag is the number that guides use. 2 and 10 are absent from the list.
  for (const int number : {1, 3, 4, 5, 6, 7, 8, 9, 11}) {
    const auto* button = getWidgetByTag(*Game->uiManager->getLayer(kHud), number);
    ASSERT_TRUE(button);
    EXPECT_EQ(button->getName(), "btn" + std::to_string(number));
  }
}

TEST_F(HudViewTest, TheListOfFunctionsFoldsAway) {
  openHud();
  const Widget& list = at("panFunc/lv");
  EXPECT_GT(list.getChildren().size(), 3U);
  EXPECT_EQ(list.getPositionX(), 25);
  tap(kHud, "panFunc/cb");
  play(0.1);
  // A tap during the movement has to be ignored. If it counted, the list would return to 25 and
  // not end fully to the left of its edge, at minus its own width.
  tap(kHud, "panFunc/cb");  // not while it moves
  play(0.3);
  EXPECT_EQ(list.getPositionX(), -list.getContentWidth());
  tap(kHud, "panFunc/cb");
  play(0.3);
  EXPECT_EQ(list.getPositionX(), 25);

  const Widget& signIn = at("panBottom/panPacker/panContent/cell/btn");
  // The state is checked before each tap: visible at first, folded after one tap, visible again
  // after two.
  for (const bool isThere : {true, false, true}) {
    EXPECT_EQ(common_util::isInScreen(signIn), isThere);
    tap(kHud, "panBottom/panPacker/cb");
    play(0.3);
  }
}

// --- modes ---

TEST_F(HudViewTest, AModeSaysWhatShows) {
  openHud();
  // Joins the names in the order of this list, so the expected strings must keep it too. It reads
  // the panel's own visible flag, not whether it lies on the screen.
  const auto shown = [] {
    std::string names;
    for (const char* panel : {"panTop", "panBottom", "panFunc", "panChat", "panSlgTeam", "panSlg"}) {
      if (at(panel).isVisible()) names += std::string(names.empty() ? "" : " ") + panel;
    }
    return names;
  };
  constexpr const char* kMain = "panTop panBottom panFunc panChat panSlgTeam";
  EXPECT_EQ(shown(), kMain);
  // Entering this mode also changes the label of button 11, and leaving it must restore the label
  // along with the panels.
  hud_.changeHudShowType(E_HUD_VIEW_TYPE::SlgView);
  EXPECT_EQ(shown(), "panTop panBottom panChat panSlgTeam panSlg");
  EXPECT_NE(textOf("panBottom/pan11/btn11/txtName11"), "山海");
  hud_.changeHudShowType(E_HUD_VIEW_TYPE::MainView);
  EXPECT_EQ(textOf("panBottom/pan11/btn11/txtName11"), "山海");

  // A pushed mode lies on top of the current one, and popping returns to that without naming it.
  // changeHudShowType() replaces the mode instead.
  hud_.pushdHudShowType(E_HUD_VIEW_TYPE::Travel);
  EXPECT_EQ(shown(), "panTop");
  hud_.popdHudShowType();
  EXPECT_EQ(shown(), kMain);

  hud_.hideHud();
  // The mode changes while the HUD is hidden. It must be in force once the HUD is shown again.
  hud_.changeHudShowType(E_HUD_VIEW_TYPE::Travel);
  hud_.show();
  play(0.6);
  EXPECT_EQ(shown(), "panTop");
}

// --- news ---

TEST_F(HudViewTest, WhatItIsToldWaitsUnderAnotherScreen) {
  openHud();
  const Widget& mark = at("panBottom/pan8/btn8/panRed");
  const std::string silver = textOf("panTop/panSilver/txt");
  ASSERT_TRUE(mark.isVisible());
  // From here the HUD is covered. The mail mark has lost its reason but may stay until the HUD is
  // in front, whereas the silver has to change right away.
  Game->playerCom->openRoleInfoUI(PlayerCom::About);
  play();
  Game->mailDB->clear();
  Game->dispatchCustomEvent(GlobalEvent::NOTIFY_HUD, "mail");
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 50'000'000}});
  play(1);
  EXPECT_TRUE(mark.isVisible());
  EXPECT_NE(textOf("panTop/panSilver/txt"), silver) << "money shows at once";
  Game->uiManager->closeAllView();
  play();
  EXPECT_FALSE(mark.isVisible());
}

TEST_F(HudViewTest, AfterABattleItShowsWhatHasChanged) {
  enterHome();
  const std::string silver = textOf("panTop/panSilver/txt");
  // An empty scene on top stands in for a battle and takes the HUD out of the running scene.
  engine::director().pushScene(std::make_shared<engine::Scene>());
  play();
  EXPECT_FALSE(isOpen(kHud));
  hud_.changeHudShowType(E_HUD_VIEW_TYPE::Travel);  // nobody hears it
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 50'000'000}});
  play();
  engine::director().popScene();
  play();
  EXPECT_NE(textOf("panTop/panSilver/txt"), silver);
  // Travel shows panTop alone. That panBottom is visible shows that the change made below the
  // other scene had no effect, while the silver was read afresh on return.
  EXPECT_TRUE(at("panBottom").isVisible());
}

TEST_F(HudViewTest, ATaskIsClaimedThroughItsTracker) {
  enterHome();
  const auto before = Game->taskDB->getCurrTaskCoreData();
  ASSERT_TRUE(before);
  ASSERT_TRUE(at("panTaskCore").isVisible());
  const std::string title = textOf("panTaskCore/panText/txtTitle");
  // The first tap opens the task's screen, and the reward is claimed there. The tracker then has
  // to show the next task.
  tap(kHud, "panTaskCore");
  play();
  tap("CCTaskCoreUI", "panMain/btnGet");
  play(1);
  EXPECT_NE(Game->taskDB->getCurrTaskCoreData()->id, before->id);
  // The tracker lies under the reward window and may hold its old title until that closes.
  Game->uiManager->closeAllView();  // the rewards
  play();
  EXPECT_NE(textOf("panTaskCore/panText/txtTitle"), title);
}

TEST_F(HudViewTest, TheNewestMessageStandsInOneLine) {
  openHud();
  Game->chatCom->sendMsg(E_CHAT_CHANNEL::CN_WORLD, "山上下雨了，记得收衣服。");
  play(0.5);
  // The cast to a reference throws if the first child is not a text, so a changed structure fails
  // here plainly.
  const auto& line = *at("panChat/panContent").getChildren().front();
  EXPECT_THAT(dynamic_cast<const Text&>(line).getString(), testing::HasSubstr("收衣服"));
}

// --- gains ---

TEST_F(HudViewTest, GainsFlyToTheirPlaceOnceNothingLiesAbove) {
  enterHome();
  // Icons in flight are direct children of the HUD's root, so counting these children by name is
  // enough.
  const auto countFlying = [] {
    return std::ranges::count_if(at("").getChildren(),
                                 [](const auto& child) { return child->getName() == "imgIcon"; });
  };
  Game->playerCom->openRoleInfoUI(PlayerCom::About);
  play();
  for (int i = 0; i < 2; ++i) {
    server_.player().grant({{E_ROLE_ATTR_TYPE::RESOURCE, E_BUILDING_SOURCE::SPRING, 100}}, E_SOURCE::TASK);
    play(0.3);
  }
  EXPECT_EQ(countFlying(), 0);
  // The two gains of 100 are added up under one key while they wait, and are not queued
  // separately.
  EXPECT_EQ(Game->ccBuildingCom->getAnmResQueue().at(E_BUILDING_SOURCE::SPRING), 200);
  for (int i = 0; i < 2; ++i) {  // each gain has a window of its own
    Game->uiManager->closeAllView();
    play(0.3);
  }
  // One flight of five icons stands for the whole 200, and the queue is emptied as it starts, not
  // as it ends.
  EXPECT_EQ(countFlying(), 5);
  EXPECT_TRUE(Game->ccBuildingCom->getAnmResQueue().empty());
  play(2);
  EXPECT_EQ(countFlying(), 0);
}

TEST_F(HudViewTest, TheRankFillsWhenItsPearlsArrive) {
  enterHome();
  const Triple days{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_EXP, 300};
  const auto text = [] { return textOf("panTop/panLevel/txt"); };
  const std::string before = text();
  // Days gained from this source are held back from the text until the event below announces that
  // the pearls may fly. The same gain from another source appears without it.
  server_.player().grant({days}, E_SOURCE::DUP_HAND);
  play(0.5);
  EXPECT_EQ(text(), before);
  Game->notify("get_dh_exp_award");
  play(3);
  const std::string filled = text();
  EXPECT_NE(filled, before);
  server_.player().grant({days}, E_SOURCE::TASK);
  play(0.5);
  EXPECT_NE(text(), filled) << "all others at once";
}

// --- away and back ---

TEST_F(HudViewTest, ChatIsAskedForOnTheConnectionThatLasts) {
  enterHome();
  // Sets the clock ahead between leaving and returning without running frames, as when an app is
  // suspended. Timers thus see a single jump.
  const auto beAway = [this](double seconds) {
    engine::events().dispatch(engine::EngineEvent::kBackground);
    game_.engine.clock().setNow(game_.engine.clock().now() + seconds);
    engine::events().dispatch(engine::EngineEvent::kForeground);
    play(2);
  };
  const int logins = server_.logins();
  const std::size_t missed = server_.requests(kMissedChat).size();
  // At exactly 300 seconds the connection is kept and the client asks for what it missed, with
  // three requests. One second more leads to a new login, which fetches the channels itself, so
  // the three must not be sent on the old connection.
  beAway(300);
  EXPECT_EQ(server_.logins(), logins);
  EXPECT_EQ(server_.requests(kMissedChat).size(), missed + 3);

  const std::size_t lists = server_.requests(12001).size();
  beAway(301);
  EXPECT_EQ(server_.logins(), logins + 1);
  EXPECT_GT(server_.requests(12001).size(), lists) << "the login asks for all channels";
  EXPECT_EQ(server_.requests(kMissedChat).size(), missed + 3) << "nobody would hear the answers";
}

TEST_F(HudViewTest, TheNextPlayerFindsHisOwnNumbers) {
  enterHome();
  const std::string stage = textOf("panBottom/pan1/passDupNum");
  // Logging out has to drop what the HUD holds about the first player. Both the stage and the name
  // are checked, since either could be left over.
  Game->logOut();
  play();
  becomeNewcomer();
  play(5);
  Game->playerCom->c2sCreateRole(1, "青衣");
  play();
  enterHome();
  EXPECT_NE(textOf("panBottom/pan1/passDupNum"), stage);
  EXPECT_THAT(textOf("panTop/panNickName/txtName"), testing::HasSubstr("青衣"));
}

/// The scene of the intro shows the HUD and hides it at once. Its story only asks whether the HUD is open:
/// were it to wait until the player sees the HUD, as all others do, no newcomer would get beyond it.
TEST_F(HudViewTest, TheOpeningBeginsBelowAHiddenHud) {
  game_.enterScene();
  hud_.showHudView();
  hud_.hideHud();
  EXPECT_FALSE(Game->uiManager->isShow(kHud));
  // The third argument forces the story, so that it does not wait for a visible HUD.
  Game->storyCom->run(StoryExecutor::kOpening, {}, true);
  play(0.5);
  EXPECT_TRUE(isOpen("StoryView"));
}

// --- rest ---

class BlindRenderer : public engine::Renderer {
 public:
  // The drawing calls do nothing, because the test asks whether the director draws and not what it
  // draws.
  void quad(const engine::Affine&, const engine::Rect&, engine::Texture*, const engine::Rect&, engine::Color,
            float, engine::Blend) override {}
  const engine::Rect& getVisibleArea() const override { return area_; }
  void pushScissor(const engine::Rect&) override {}
  void popScissor() override {}
  void beginMask(float, bool) override {}
  void endMask() override {}
  void removeMask() override {}
  void setShader(const engine::Shader*) override {}

 private:
  // Kept as a member because getVisibleArea() returns a reference to it.
  engine::Rect area_{0, 0, 640, 1136};
};

TEST_F(HudViewTest, AtRestNothingIsDrawnAnew) {
  openHud();
  // Some call the player, and move for that.
  at("").traverseChildren([](engine::Node& node) {
    if (dynamic_cast<engine::Skeleton*>(&node)) node.setVisible(false);
    return true;
  });
  play(3);
  BlindRenderer renderer;
  int drawn = 0;
  for (int i = 0; i < 120; ++i) {
    game_.engine.frame();
    // draw() reports whether it had to draw. The first frame may, as this renderer has drawn
    // nothing before; over the other 119 any animation or text set anew would show up here.
    drawn += engine::director().draw(renderer) ? 1 : 0;
  }
  EXPECT_LE(drawn, 1);
}

// --- the contest ---

TEST_F(HudViewTest, TheContestCountsDown) {
  // There are two countdowns: from 1000 to the opening at 2000, and from there to the closing at
  // 3000. Outside of them the text is empty.
  const CaveTimes times{.preview = 1000, .opening = 2000, .closing = 3000};
  EXPECT_EQ(tellContest(times, 999), "");
  // 330.5 seconds are left, which gives 5 minutes and 30 seconds with the half second dropped.
  EXPECT_EQ(tellContest(times, 2000 - 330.5), stringCfgCom.contentfmt("slg_open_pre_time", 5, 30));
  // The moment of opening already belongs to the second countdown: 1000 seconds are left, or 16
  // minutes and 40 seconds. Likewise, the moment of closing no longer belongs to it.
  EXPECT_EQ(tellContest(times, 2000), stringCfgCom.contentfmt("slg_open_end_time", 16, 40));
  EXPECT_EQ(tellContest(times, 3000), "");
}

}  // namespace
