/*
 * Checks how the game changes scenes: in which order screens leave and enter, which scene counts
 * as current, and what stays when a new scene fails. Small scenes are registered under numbers of
 * their own, and their screens write what happens to them into one shared list, which the tests
 * compare with the expected order.
 */
#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/system/Audio.h"
#include "plateform/SceneView.h"
#include "support/TestGame.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIer.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;

constexpr int kHere = 101;
constexpr int kThere = 102;
constexpr int kAbove = 103;
constexpr int kBroken = 104;
// No package is registered under this number, so opening it has to fail.
constexpr int kNone = 105;

// Shared by the pages and views here; the fixture empties it before each test, and some tests do
// so again after their setup.
std::vector<std::string> steps;

/// Notes when it enters and leaves.
class Page : public UIer {
 public:
  explicit Page(const std::string& name) : UIer(name) {}

 protected:
  void onEnter() override {
    steps.push_back(getClassName() + " enters " + std::to_string(Game->getScenceIdx().value_or(0)));
  }
  void onExit() override { steps.push_back(getClassName() + " leaves"); }
};

class TestView : public SceneView {
 public:
  explicit TestView(std::string page) : page_(std::move(page)) {}

 protected:
  void onCreate() override {
    // The number noted here is still that of the scene being left, or 0 when there is none yet,
    // while a page that enters already sees the new one.
    steps.push_back("from " + std::to_string(Game->getScenceIdx().value_or(0)));
    Game->addLayer(std::make_shared<Page>(page_));
  }

 private:
  std::string page_;
};

/// Lies over the scene before, as a battle does.
class PushedView : public SceneView {
 public:
  // Pushes a scene of its own on top of the running one, so that popScene can uncover the old one.
  void showWithScene() override {
    const auto scene = std::make_shared<engine::Scene>();
    scene->addChild(shared_from_this());
    engine::director().pushScene(scene);
  }
};

class BrokenView : public SceneView {
 protected:
  void onCreate() override { throw engine::Error("broken"); }
};

const ScenePackage here(kHere, [] { return std::make_shared<TestView>("here"); });
const ScenePackage there(kThere, [] { return std::make_shared<TestView>("there"); });
const ScenePackage above(kAbove, [] { return std::make_shared<PushedView>(); });
const ScenePackage broken(kBroken, [] { return std::make_shared<BrokenView>(); });

class SceneTest : public ::testing::Test {
 protected:
  // The member game_ is constructed before this body runs, so Game can already be used, and each
  // test starts in kHere.
  SceneTest() {
    steps.clear();
    Game->openGameWithIdx(kHere);
  }
  TestGame game_;
};

TEST_F(SceneTest, TheOldScenesScreensLeaveBeforeTheNewOnesEnter) {
  EXPECT_THAT(steps, ElementsAre("from 0", "here enters 101"));
  steps.clear();
  Game->openGameWithIdx(kThere);
  EXPECT_THAT(steps, ElementsAre("from 101", "here leaves", "there enters 102"));
  EXPECT_EQ(Game->getScenceIdx(), kThere);
}

TEST_F(SceneTest, TheSceneBelowIsCurrentAgainOnceTheOneAboveHasGone) {
  engine::Node* const root = Game->getNowScenceObj();
  Game->openGameWithIdx(kAbove);
  EXPECT_EQ(Game->getScenceIdx(), kAbove);
  EXPECT_NE(Game->getNowScenceObj(), root);
  engine::director().popScene();
  EXPECT_EQ(Game->getScenceIdx(), kHere);
  EXPECT_EQ(Game->getNowScenceObj(), root);
}

TEST_F(SceneTest, ASceneThatCantBeMadeLeavesTheOldOne) {
  engine::Node* const root = Game->getNowScenceObj();
  // One scene throws while it is created and the other has no maker; either way the old root must
  // stay current and running.
  for (const int scene : {kBroken, kNone}) {
    EXPECT_THROW(Game->openGameWithIdx(scene), engine::Error);
    EXPECT_EQ(Game->getNowScenceObj(), root);
    EXPECT_EQ(Game->getScenceIdx(), kHere);
    EXPECT_TRUE(root->isRunning());
  }
}

TEST_F(SceneTest, ScreensAreAnnouncedBeforeTheyEnter) {
  engine::Object listener;
  engine::events().listen(GlobalEvent::VIEW_OPEN_EVENT,
                          {&listener, [](const Value& data) {
                             // Runs inside addLayer, when the page exists but isn't on stage yet.
                             EXPECT_FALSE(data["addr"].toObject<UIer>()->isRunning());
                             steps.push_back(data["name"].toText() + " opens");
                           }});
  steps.clear();
  const auto page = std::make_shared<Page>("page");
  Game->addLayer(page);
  EXPECT_THAT(steps, ElementsAre("page opens", "page enters 101"));
  EXPECT_EQ(page->getParent(), Game->getNowScenceObj());
  const auto question = std::make_shared<Page>("question");
  // At this z-order the screen hangs on the running scene itself, not on the current scene's
  // object as the page above does.
  Game->addLayer(question, UIZorder::NetCloseTips);
  EXPECT_EQ(question->getParent(), engine::director().getRunningScene().get());
}

TEST_F(SceneTest, LeavingTheIntroBringsTheSoundsBack) {
  const auto& audio = dynamic_cast<engine::SilentAudio&>(engine::audio());
  Game->initGameModule();
  for (const char* platform : {"windows", "android"}) {
    game_.engine.phone().platform = platform;
    Game->openGameWithIdx(SCENCE_ID::CREATEROLE);
    EXPECT_TRUE(audio.musicPaused);
    Game->openGameWithIdx(kHere);
    EXPECT_FALSE(audio.musicPaused);
  }
}

}  // namespace
