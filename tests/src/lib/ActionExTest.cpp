/*
 * Checks the ready-made animations: moves, shakes, fades, running bars, counting numbers and the
 * prize wheel. The fixture holds a node in the running scene, since actions advance with the
 * engine's frames. A test starts an animation, plays a stretch of time and looks at where things
 * stand, often once midway and once after the end. The count of calls shows that an end callback
 * ran once per animation.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "lib/ActionEx.h"
#include "support/TestEngine.h"

using engine::Vec2;

namespace {

class ActionExTest : public testing::Test {
 protected:
  ActionExTest() {
    engine::director().replaceScene(scene_);
    scene_->addChild(node_);
    node_->setPosition({100, 100});
  }
  engine::Callback note() {
    return {&owner_, [this] { ++calls_; }};
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  engine::NodePtr node_ = std::make_shared<engine::Node>();
  engine::Object owner_;
  int calls_ = 0;
};

TEST_F(ActionExTest, NodesComeToRestWhereTheyShould) {
  ActionEx::moveTo(*node_, {.x = 50, .isBounce = true, .callBack = note()});
  engine_.play(0.6);
  // The move names no y, so it goes to 0, not to the 100 the node had.
  EXPECT_EQ(node_->getPosition(), (Vec2{50, 0}));
  // The first stop goes to (10, 0) and the second to (50, 20), as x falls back to the 50 at the
  // start.
  ActionEx::moveToListFunc(*node_, {{.x = 10, .time = 0.1}, {.y = 20, .time = 0.1}}, 0.1, note());
  engine_.play(0.4);
  EXPECT_EQ(node_->getPosition(), (Vec2{50, 20}));  // what a stop leaves out is the place at the start
  // The shake gets no callback and must keep y still, then bring x back to where it was.
  node_->runSeq({ActionEx::createShake({.dir = Dir::horizontal})});
  engine_.play(0.1);
  EXPECT_EQ(node_->getPositionY(), 20);
  engine_.play(0.3);
  EXPECT_NEAR(node_->getPositionX(), 50, 0.01);
  EXPECT_EQ(calls_, 2);
}

TEST_F(ActionExTest, NodesComeAndGo) {
  // The two fades of 0.2 and the two waits of 0.4 add up to 1.2 seconds. The checks at 0.4, 1.0
  // and 1.6 see the node shown, hidden, and visible again after the end.
  ActionEx::FadeInAndFadeOut(*node_,
                             {.time = 0.2, .delay_time_1 = 0.4, .delay_time_2 = 0.4, .callBack = note()});
  engine_.play(0.4);
  EXPECT_TRUE(node_->isVisible());
  EXPECT_EQ(node_->getOpacity(), 255);
  engine_.play(0.6);
  EXPECT_FALSE(node_->isVisible());
  engine_.play(0.6);
  EXPECT_EQ(calls_, 1);
  EXPECT_TRUE(node_->isVisible());

  ActionEx::moveUpAndFadeOut(*node_, {});
  engine_.play(0.6);
  // The animation takes the node out of the scene; the fixture's pointer keeps it alive for this
  // check.
  EXPECT_EQ(node_->getParent(), nullptr);
}

TEST_F(ActionExTest, BarsRunToTheirTarget) {
  const auto bar = std::make_shared<engine::LoadingBar>();
  scene_->addChild(bar);
  std::vector<double> shown;
  // The target lies below the start, so the bar gets there by starting anew from 0 rather than by
  // running backwards.
  ActionEx::runLoadingBar(*bar,
                          {.ori_precent = 80,
                           .target_percent = 30,
                           .reset_times = 1,
                           .delay_reset_time = 0.1,
                           .callBack = {&owner_, [&shown](double percent) { shown.push_back(percent); }},
                           .endFunc = note()});
  engine_.play(1.6);
  EXPECT_EQ(shown.size(), 76);
  EXPECT_EQ(std::count(shown.begin(), shown.end(), 0), 1);  // it starts anew once
  EXPECT_EQ(bar->getPercent(), 30);
  EXPECT_EQ(calls_, 1);

  // runLoadingBar3 gets the scene alone and finds the bar and the arrow by these names.
  bar->setName("loadingBar");
  node_->setName("imgArr");
  scene_->setContentSize({200, 10});
  bar->setPercent(60);
  ActionEx::runLoadingBar3(*scene_, 37.5, 0.5, note());
  engine_.play(0.51);
  // The arrow stands at 37.5 percent of the scene's width of 200 and keeps its height.
  EXPECT_EQ(node_->getPosition(), (Vec2{75, 100}));
  engine_.play(0.3);
  EXPECT_EQ(bar->getPercent(), 37.5F);
  EXPECT_EQ(calls_, 2);
}

TEST_F(ActionExTest, NumbersCountInWholeSteps) {
  const auto label = std::make_shared<engine::Text>();
  scene_->addChild(label);
  ActionEx::runChangeNum(*label, {.from = 10, .to = 0, .dur = 1, .prefix = "x", .callback = note()});
  // The first number shows at once, before any frame.
  EXPECT_EQ(label->getString(), "x10");
  engine_.play(0.55, 0.05);
  // After 0.55 of 1 second the count is at 4.5, which shows as the whole number 4.
  EXPECT_EQ(label->getString(), "x4");
  engine_.play(0.6);
  EXPECT_EQ(label->getString(), "x0");
  EXPECT_EQ(calls_, 1);
}

TEST_F(ActionExTest, TheWheelRestsOnItsSlot) {
  std::vector<engine::NodePtr> lights;
  // Slots are numbered from 1, and each adds two lights, so slot 3 owns the entries 4 and 5 of the
  // list.
  for (int i = 1; i <= 8; ++i) {
    const auto slot = std::make_shared<engine::Node>();
    slot->setName("pan_" + std::to_string(i));
    node_->addChild(slot);
    for (const char* name : {"imgLight", "imgChunkLight"}) {
      lights.push_back(std::make_shared<engine::Node>());
      lights.back()->setName(name);
      slot->addChild(lights.back());
    }
  }
  ActionEx::runWheelAction(*node_, {.cycle_times = 11, .end_index = 3, .endFunc = note()});
  engine_.play(5);
  EXPECT_EQ(calls_, 1);
  // Dividing the index by 2 gives the slot counted from 0; 2 is therefore pan_3, the end_index,
  // and all other lights must be off.
  for (std::size_t i = 0; i < lights.size(); ++i) EXPECT_EQ(lights[i]->isVisible(), i / 2 == 2) << i;
}

}  // namespace
