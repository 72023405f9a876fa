/*
 * Drives the screen manager with small pages that write down what happens to them. Pages enter
 * through open(), news through Game->notify or the event dispatcher, and frame() lets postponed
 * drawing and queued commands run. The outcome is read from steps, in order, or asked of
 * UIManager. All tests share steps, so it is cleared on setup and again wherever earlier entries
 * would get in the way. The view type and layer given to open() decide what a page covers and how
 * it can be closed.
 */
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/TouchDispatcher.h"
#include "support/TestGame.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

std::vector<std::string> steps;

void note(const std::string& step) { steps.push_back(step); }

// Draws two parts, each on commands of its own: 19000 or NEWS for the list, 19001 for the price.
// Full screen is what a UIer is without being told, so that type isn't set.
class Page : public UIer {
 public:
  Page(const std::string& name, ViewType type) : UIer(name) {
    if (type != ViewType::fullScr) setViewType(type);
    redrawOn({
        {{19000, "NEWS"}, [this] { note(getClassName() + " list"); }},
        {{19001}, [this] { note(getClassName() + " price"); }},
    });
  }
  void notify(const Value& command, const Value& data) override {
    UIer::notify(command, data);
    // Pages without a hook leave this empty, and calling an empty std::function would throw.
    if (heard) heard(command);
  }
  using UIer::scheduleUpdate;
  void onSecondEvent() override { note("second"); }
  void onPause() override { isPaused = true; }
  void onResume() override { isPaused = false; }

  std::function<void(const Value&)> heard;
  bool isPaused = false;
};

class ScreensTest : public testing::Test, public engine::Object {
 protected:
  ScreensTest() {
    // Pages need a scene and the game's modules. Steps are cleared last, so that nothing from the
    // start-up stays in them.
    game_.enterScene();
    Game->initGameModule();
    steps.clear();
  }
  // The scene keeps the page alive, so the reference holds only until the page is closed.
  Page& open(const std::string& name, ViewType type = ViewType::fullScr, int z = UIZorder::UILayer) {
    const auto page = std::make_shared<Page>(name, type);
    page->addToScene(z);
    return *page;
  }
  void frame() { game_.engine.frame(); }
  UIManager& screens() { return *Game->uiManager; }

  TestGame game_;
};

TEST_F(ScreensTest, PartsAreDrawnAtMostOnceAFrame) {
  Page& page = open("page");
  // Opening draws both parts at once, without waiting for a frame.
  EXPECT_THAT(steps, ElementsAre("page list", "page price"));
  steps.clear();
  Game->notify(19000);
  Game->notify(19000);
  engine::events().dispatch("NEWS");
  // Three pieces of news about the list make one drawing in the first frame; the second frame
  // shows that nothing is left over.
  frame();
  frame();
  EXPECT_THAT(steps, ElementsAre("page list"));
  steps.clear();
  Game->notify("NEWS");  // screens talk to each other by names
  frame();
  EXPECT_THAT(steps, ElementsAre("page list"));
  steps.clear();

  page.setVisible(false);
  page.requestRefresh();
  frame();
  EXPECT_THAT(steps, IsEmpty());
  page.setVisible(true);
  // The request made while the page was hidden has been kept and is met now.
  frame();
  EXPECT_THAT(steps, ElementsAre("page list", "page price"));
}

TEST_F(ScreensTest, AFullScreenHidesWhatLiesBelow) {
  Page& home = open("HomeView", ViewType::fullScr, UIZorder::interLayer);
  Page& hud = open("HudView", ViewType::fullScr, UIZorder::Hud);
  EXPECT_TRUE(screens().isShow("HomeView"));
  EXPECT_TRUE(screens().isShow("HudView"));

  Page& bag = open("BagUI");
  // The two layers are treated differently: the home screen turns invisible, while the HUD is told
  // to pause.
  EXPECT_FALSE(home.isVisible());
  EXPECT_TRUE(hud.isPaused);
  EXPECT_FALSE(screens().isShow("HudView"));
  open("TipUI", ViewType::modal);
  EXPECT_TRUE(bag.isVisible());
  // isShow asks for more than visibility: under a modal screen the bag can still be seen, but
  // doesn't count as shown.
  EXPECT_FALSE(screens().isShow("BagUI"));

  screens().closeAllView();
  EXPECT_TRUE(home.isVisible());
  EXPECT_FALSE(hud.isPaused);
  EXPECT_TRUE(screens().isShow("HomeView"));
  EXPECT_TRUE(screens().isShow("HudView"));

  open("CCSlgLogNotify", ViewType::partScr, UIZorder::Highest);
  EXPECT_FALSE(hud.isPaused) << "news of a contest lie over it as long as the map is open";
}

TEST_F(ScreensTest, TheBackKeyClosesThePagesAndWhatTheyBelongTo) {
  open("HomeView");
  open("BagUI");
  open("ItemUI", ViewType::modal);
  open("SourceUI", ViewType::pageScr);
  // SourceUI and ItemUI go together, as they belong to BagUI, which is the one page left. The next
  // call closes BagUI. HomeView isn't counted and stays, however often the key is pressed.
  EXPECT_EQ(screens().popShowUILayer2(), 1);
  EXPECT_TRUE(screens().isOpen("BagUI"));
  EXPECT_EQ(screens().popShowUILayer2(), 0);
  EXPECT_EQ(screens().popShowUILayer2(), 0);
  EXPECT_TRUE(screens().isOpen("HomeView"));
  Game->resetData();
  EXPECT_FALSE(screens().isOpen("HomeView"));
}

TEST_F(ScreensTest, AScreenMayAskBeforeItCloses) {
  struct Asking : Page {
    using Page::Page;
    // The call isn't passed on to UIer, so the page stays open.
    void destroy(const engine::Callback&) override { note("sure?"); }
  };
  open("BagUI", ViewType::modal);
  std::make_shared<Asking>("MapUI", ViewType::pageScr)->addToScene();
  steps.clear();
  // Both pages are left: MapUI has only asked, and BagUI below it isn't touched. closeAllView asks
  // MapUI again, but goes on to close BagUI.
  EXPECT_EQ(screens().popShowUILayer2(), 2);
  EXPECT_THAT(steps, ElementsAre("sure?"));
  screens().closeAllView();
  EXPECT_THAT(steps, ElementsAre("sure?", "sure?"));
  EXPECT_FALSE(screens().isOpen("BagUI"));
}

TEST_F(ScreensTest, WhatOpensWhileAllCloseGoesAsWell) {
  screens().pushCloseCmd({this, [this] { open("RewardUI", ViewType::modal); }}, "BagUI");
  open("BagUI");
  screens().closeAllView();
  EXPECT_FALSE(screens().isHasPopUi());
}

TEST_F(ScreensTest, ThereIsOneScreenOfAClass) {
  engine::events().listen(GlobalEvent::VIEW_CLOSE_EVENT,
                          {this, [](const Value& name) { note(name.toText() + " closed"); }});
  // Weak, so that it turns empty when the page is gone; a plain reference would dangle.
  const engine::Weak<Page> first = &open("BagUI");
  steps.clear();
  Page& second = open("BagUI");
  frame();
  EXPECT_FALSE(first);
  // The older page reports its closing before the new one draws.
  EXPECT_THAT(steps, ElementsAre("BagUI closed", "BagUI list", "BagUI price"));

  // A repeatable one takes its place without closing it, and keeps it when the older one goes.
  const auto third = std::make_shared<Page>("BagUI", ViewType::modal);
  // Has to be set before the page is added, because adding is what closes an older screen of the
  // same name.
  third->setRepeat(true);
  third->addToScene();
  EXPECT_TRUE(second.isRunning());
  second.destroy();
  EXPECT_EQ(screens().getLayer("BagUI"), third.get());
}

TEST_F(ScreensTest, EveryScreenHearsEachNewsOnce) {
  Page& first = open("A", ViewType::modal);
  Page& second = open("B", ViewType::modal);
  open("C", ViewType::modal);
  int heard = 0;
  second.heard = [&](const Value& command) {
    // Without this, hearing 2 would send 2 again without end.
    if (command != Value(1)) return;
    Game->notify(2);
    screens().closeView("C");
    open("D", ViewType::modal);
  };
  first.heard = [&](const Value&) { ++heard; };
  Game->notify(1);
  // The first page hears 1, and also the 2 sent during the second page's turn, each once, although
  // C leaves and D arrives while the round is still going on.
  EXPECT_EQ(heard, 2);
}

TEST_F(ScreensTest, ALongFrameKeepsItsSeconds) {
  Page& page = open("page");
  page.scheduleUpdate();
  // Scheduling twice must not make the seconds count double.
  page.scheduleUpdate();
  frame();
  steps.clear();
  engine::Engine::get().frame(2.5, 0.1);
  // 2.5 s hold two whole seconds, but a single frame gives one event. The other follows in the
  // next frames, and the half second that remains isn't enough for a third.
  EXPECT_THAT(steps, ElementsAre("second"));
  frame();
  frame();
  EXPECT_THAT(steps, ElementsAre("second", "second"));
}

TEST_F(ScreensTest, QueuedCommandsWaitForTheirScreen) {
  screens().pushCmd({this, [] { note("opened"); }}, "BagUI");
  screens().pushCloseCmd({this, [] { note("closed"); }}, "BagUI");
  // BagUI isn't open, so the command for its closing runs at once, while the one for its opening
  // waits.
  EXPECT_THAT(steps, ElementsAre("closed"));
  Page& bag = open("BagUI");
  steps.clear();
  frame();
  frame();
  // Two frames have run, but a queued command runs once.
  EXPECT_THAT(steps, ElementsAre("opened"));
  screens().pushCloseCmd({this, [] { note("closed"); }}, "BagUI");
  bag.destroy({this, [] { note("gone"); }});
  // Commands for the closing come before the callback handed to destroy.
  EXPECT_THAT(steps, ElementsAre("opened", "closed", "gone"));
}

TEST_F(ScreensTest, ATapBesideItClosesAPartScreen) {
  for (const ViewType type : {ViewType::modal, ViewType::partScr}) {
    open("TipUI", type);
    game_.engine.clock().advance(1);  // he has seen it
    engine::touches().began(0, {5, 5});
    engine::touches().ended(0, {5, 5});
    // The tap closes the part screen and leaves the modal one, whose place the second TipUI then
    // takes.
    EXPECT_EQ(screens().isOpen("TipUI"), type == ViewType::modal);
  }
}

}  // namespace
