/*
 * Checks helpers that test what a node covers, read written coordinates and repeat a callback.
 * Each test starts with one node of 100 by 50 in the scene of a 640 by 1136 display. The tests
 * move that node or let the engine play on.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "framework/Display.h"
#include "support/TestEngine.h"
#include "util/common_util/Nodes.h"

using engine::Value;
using engine::Vec2;

namespace {

class NodesTest : public testing::Test {
 protected:
  NodesTest() {
    setUpDisplay({640, 1136});
    engine::director().replaceScene(scene_);
    node_->setContentSize({100, 50});
    scene_->addChild(node_);
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  engine::NodePtr node_ = std::make_shared<engine::Node>();
};

TEST_F(NodesTest, KnowWhatTheyCover) {
  EXPECT_TRUE(common_util::isInScreen(*node_));
  // The node now reaches from 550 to 650, past the edge at 640, so partly visible is not enough.
  node_->setPosition({550, 0});
  EXPECT_FALSE(common_util::isInScreen(*node_));

  const auto child = std::make_shared<engine::Node>();
  child->setContentSize({20, 20});
  child->setPosition({-60, 10});
  node_->addChild(child);
  EXPECT_TRUE(common_util::hitRect(*node_, {560, 40}));
  // The child spans 490 to 510, outside its parent, so this point counts only with the children
  // included.
  EXPECT_FALSE(common_util::hitRect(*node_, {500, 20}));
  EXPECT_TRUE(common_util::hitRect(*node_, {500, 20}, true));
}

TEST_F(NodesTest, PlacesCanBeWrittenAsWords) {
  // The fraction 0.5 is a share of 640, but the whole number 1 stays a coordinate.
  const std::vector<std::pair<Value, double>> cases{{"center+20", 340}, {"width-10", 630}, {0.5, 320}, {1, 1},
                                                    {"20", 20},         {"height", 640},   {{}, 0}};
  for (const auto& [place, expected] : cases) {
    EXPECT_EQ(common_util::convertCoord(place, 640), expected) << place.print();
  }
}

TEST_F(NodesTest, CallsRepeatUntilTheNodeStops) {
  int calls = 0;
  // Calls fall at 0.5, 0.7 and 0.9 seconds, so three have come by 0.95.
  common_util::loopCallBack(*node_, 0.5, 0.2, {node_.get(), [&calls] { ++calls; }});
  engine_.play(0.45);
  EXPECT_EQ(calls, 0);
  engine_.play(0.5);
  EXPECT_EQ(calls, 3);
  node_->stopAllActions();
  engine_.play(1);
  EXPECT_EQ(calls, 3);
}

}  // namespace
