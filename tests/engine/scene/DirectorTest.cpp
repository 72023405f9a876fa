/*
 * Checks the order in which nodes enter and exit when scenes are replaced, pushed or ended. Small
 * nodes write "+name" or "-name" into a list owned by the fixture, which outlives the engine made
 * inside each test.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;

class DirectorTest : public testing::Test {
 protected:
  /// Notes when it enters and exits.
  class Noting : public Node {
   public:
    Noting(std::vector<std::string>& calls, std::string name) : calls_(calls) { setName(std::move(name)); }

   private:
    void onEnter() override { calls_.push_back("+" + getName()); }
    void onExit() override {
      calls_.push_back("-" + getName());
      // Changes the tree while the exit is passed down, yet the child's exit still has to follow.
      removeSelf();
    }
    std::vector<std::string>& calls_;
  };

  ScenePtr sceneWith(const std::string& name) {
    auto scene = std::make_shared<Scene>();
    const auto node = std::make_shared<Noting>(calls, name);
    scene->addChild(node);
    node->addChild(std::make_shared<Noting>(calls, name + " child"));
    return scene;
  }

  std::vector<std::string> calls;
};

TEST_F(DirectorTest, AllExitsOfASceneComeBeforeTheEntersOfTheNext) {
  const TestEngine engine;
  director().replaceScene(sceneWith("old"));
  director().replaceScene(sceneWith("new"));
  EXPECT_THAT(calls, ElementsAre("+old", "+old child", "-old", "-old child", "+new", "+new child"));
}

TEST_F(DirectorTest, TheEndLeavesTheScenesBelowAtRest) {
  {
    // Leaving this block destroys the engine, which ends the scenes. The lower one had already
    // exited when the other was pushed, so it mustn't exit a second time.
    const TestEngine engine;
    director().replaceScene(sceneWith("below"));
    director().pushScene(sceneWith("above"));
    calls.clear();
  }
  EXPECT_THAT(calls, ElementsAre("-above", "-above child"));
}

}  // namespace
}  // namespace engine
