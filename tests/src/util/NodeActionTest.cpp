/*
 * Checks node actions by sampling the node's scale, position and parent between frames. The
 * fixture puts the node into a running scene and counts the ends of effects. Each test starts an
 * action and plays slightly past its duration.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/TestEngine.h"
#include "util/effect_utils/ManyNode.h"
#include "util/effect_utils/NodeAction.h"

namespace {

using engine::Value;

class NodeActionTest : public testing::Test {
 protected:
  NodeActionTest() {
    scene->addChild(node);
    engine::director().replaceScene(scene);
    engine.frame();
  }
  std::shared_ptr<NodeAction> run(const Value& request) {
    auto effect = std::make_shared<NodeAction>(*node, request, engine::Callback{&owner, [this] { ++ends; }});
    effect->run();
    // The caller keeps the returned pointer while frames are played.
    return effect;
  }

  TestEngine engine;
  engine::ScenePtr scene = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::Node> node = std::make_shared<engine::Node>();
  engine::Object owner;
  int ends = 0;
};

TEST_F(NodeActionTest, AChainReadsTheScaleThatItStartsWith) {
  const auto effect = run(Value::list({ActionType::UIShow, ActionType::Ripple}));
  EXPECT_FLOAT_EQ(node->getScaleX(), 0.1F);
  engine.frame(0.24);
  EXPECT_FLOAT_EQ(node->getScaleX(), 1);
  engine.frame(0.09);
  // Ripple swells to 1.12 times the 0.1 read at the start of the chain, not the 1 that UIShow has
  // reached, and so returns to 0.1.
  EXPECT_NEAR(node->getScaleX(), 0.112, 0.0001);
  // The callback belongs to the whole chain, so the end of UIShow alone must not count.
  EXPECT_EQ(ends, 0);
  engine.frame(0.06);
  EXPECT_FLOAT_EQ(node->getScaleX(), 0.1F);
  EXPECT_EQ(ends, 1);
}

TEST_F(NodeActionTest, ShakesEndInTimeWhereTheyBegan) {
  node->setPosition({10, 20});
  const auto effect =
      run(Value::record({{"type", ActionType::Shake_LR},
                         {"param", Value::record({{"count", 20}, {"range", 12}, {"dur", 0.4}})}}));
  float farthest = 0;
  // The 41 frames make 0.41 seconds, just more than dur. The shake may move x alone, by more than
  // 1 so that it shows, but by no more than range.
  for (int i = 0; i < 41; ++i) {
    engine.frame(0.01);
    EXPECT_EQ(node->getPositionY(), 20);
    farthest = std::max(farthest, std::abs(node->getPositionX() - 10));
  }
  EXPECT_EQ(ends, 1);
  EXPECT_GT(farthest, 1);
  EXPECT_LE(farthest, 12);
  EXPECT_NEAR(node->getPositionX(), 10, 0.01);
}

TEST_F(NodeActionTest, ManyNodesReachTheirPlacesInTime) {
  // The effect has to show the hidden node itself.
  node->setVisible(false);
  ManyNode effect({node.get()}, {.rect = {100, 200}, .dur = 0.5, .endAction = ActionType::Remove},
                  {&owner, [this] { ++ends; }});
  effect.run();
  engine.play(0.6);
  EXPECT_EQ(node->getPosition(), (engine::Vec2{100, 200}));
  EXPECT_TRUE(node->isVisible());
  // Remove takes the node out of the scene, but the fixture's pointer keeps it alive for these
  // checks.
  EXPECT_EQ(node->getParent(), nullptr);
  EXPECT_EQ(ends, 1);
}

}  // namespace
