/*
 * Checks how BaseMap walks a figure along points, moves the view with it and locks touches on the
 * view meanwhile. Figures cover 300 points a second, so the waits follow from the length of the
 * way. The view is 640 wide on a map of 1920: it keeps the figure at 320 as far as offsets from 0
 * to 1280 allow.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/TestGame.h"
#include "ui/common/BaseMap.h"

namespace {

using engine::Vec2;
using testing::ElementsAre;

/// A map three screens wide, with a figure at its left edge.
class Map : public BaseMap {
 public:
  Map() : BaseMap("Map") {
    view->setContentSize({640, 1136});
    view->setDirection(engine::ScrollDirection::Both);
    view->setInnerSize({1920, 1136});
    view->getContainer().addChild(role);
    addChild(view);
    role->setPosition({100, 500});
    setScollView(view);
    setRole(role);
  }
  void onRoleMoveEnd() override { ++ended; }

  std::shared_ptr<engine::ScrollView> view = std::make_shared<engine::ScrollView>();
  std::shared_ptr<engine::Node> role = std::make_shared<engine::Node>();
  int ended = 0;
};

// Being an engine::Object, the test can be the target of the callbacks itself.
class BaseMapTest : public testing::Test, public engine::Object {
 protected:
  BaseMapTest() {
    const auto scene = std::make_shared<engine::Scene>();
    scene->addChild(map_);
    engine::director().replaceScene(scene);
  }
  void play(double seconds) { game_.engine.play(seconds); }

  TestGame game_;
  std::shared_ptr<Map> map_ = std::make_shared<Map>();
};

TEST_F(BaseMapTest, AFigureWalksFromPointToPoint) {
  std::vector<std::size_t> steps;
  // Three legs of 300, one second each. The step callback gets the index of the leg that has
  // ended; the other one, noted as 99, comes once after the last.
  map_->moveRole({{400, 500}, {400, 800}, {100, 800}}, {this, [&] { steps.push_back(99); }},
                 {this, [&](std::size_t step) { steps.push_back(step); }});
  play(0.5);
  EXPECT_NEAR(map_->role->getPositionX(), 250, 10);
  EXPECT_FALSE(map_->view->isTouchEnabled());
  // At the end of the leg the offset is 400 - 320 = 80, so halfway it is 40, although the figure
  // at 250 hasn't reached the middle yet.
  EXPECT_NEAR(map_->view->getOffset().x, 40, 5) << "the view goes along evenly";
  play(1.6);
  EXPECT_THAT(steps, ElementsAre(0, 1));
  EXPECT_LT(map_->role->getScaleX(), 0) << "it looks where it goes";
  play(1);
  EXPECT_THAT(steps, ElementsAre(0, 1, 2, 99));
  EXPECT_EQ(map_->role->getPosition(), Vec2(100, 800));
  EXPECT_EQ(map_->view->getOffset().x, 0);
  EXPECT_TRUE(map_->view->isTouchEnabled());
  EXPECT_EQ(map_->ended, 1);
}

TEST_F(BaseMapTest, AWalkerStaysInTheMiddleOfTheView) {
  map_->role->setPosition({700, 500});
  map_->focusOnRole();
  map_->moveRole({{700, 500}, {850, 600}, {980, 500}, {1130, 500}});
  // Three seconds in small frames outlast the walk of about 1.7 s, so the stop is checked as well
  // as the bends.
  for (int frame = 0; frame < 90; ++frame) {
    game_.engine.frame(1.0 / 30);
    ASSERT_NEAR(map_->role->convertToWorld({0, 0}).x, 320, 0.5) << frame;
  }
}

TEST_F(BaseMapTest, AnotherFigureWalksWithoutTheView) {
  const auto guest = std::make_shared<engine::Node>();
  map_->view->getContainer().addChild(guest);
  map_->moveRole({{600, 0}}, {}, {}, {.role = guest.get(), .spine = guest.get(), .follow = false});
  play(2.1);
  EXPECT_EQ(guest->getPositionX(), 600);
  EXPECT_EQ(map_->view->getOffset().x, 0);
}

TEST_F(BaseMapTest, AStoppedWalkHasNoEnd) {
  map_->moveRole({{400, 500}});
  play(0.5);
  map_->stopMoveRole();
  const Vec2 place = map_->role->getPosition();
  play(2);
  EXPECT_EQ(map_->role->getPosition(), place);
  EXPECT_EQ(map_->ended, 0);
  EXPECT_TRUE(map_->view->isTouchEnabled());
}

TEST_F(BaseMapTest, ANewWalkReplacesTheOneBefore) {
  map_->moveRole({{700, 500}});
  play(0.5);
  map_->moveRole({{100, 500}});
  play(0.6);
  EXPECT_EQ(map_->role->getPosition(), Vec2(100, 500));
  // The replaced walk must not report an end; this one is from the way back, 150 points in 0.5 s.
  EXPECT_EQ(map_->ended, 1);
  EXPECT_TRUE(map_->view->isTouchEnabled());
}

TEST_F(BaseMapTest, TheMapIsHeldAsLongAsAnybodyWalks) {
  auto guest = std::make_shared<engine::Node>();
  map_->view->getContainer().addChild(guest);
  map_->moveRole({{200, 500}});
  map_->moveRole({{1200, 0}}, {}, {}, {.role = guest.get(), .spine = guest.get(), .follow = false});
  play(0.5);
  // The role's 100 points are done, while the guest still has most of his way to go and holds the
  // view.
  EXPECT_EQ(map_->ended, 1);
  EXPECT_FALSE(map_->view->isTouchEnabled());
  guest->removeSelf();
  // Gives up the test's own pointer, so the hold must end with the node instead of waiting for an
  // arrival.
  guest.reset();
  play(0.1);
  EXPECT_TRUE(map_->view->isTouchEnabled()) << "who has left on his way doesn't hold it any more";
}

TEST_F(BaseMapTest, TheViewComesToTheFigure) {
  bool isThere = false;
  map_->role->setPosition({1000, 500});
  // With a duration of 0 the view is there, and the callback called, before this returns: 1000 -
  // 320 = 680.
  map_->focusOnRole(0, {this, [&] { isThere = true; }});
  EXPECT_TRUE(isThere);
  EXPECT_EQ(map_->view->getOffset().x, 680);

  isThere = false;
  map_->role->setPosition({1900, 500});
  map_->focusOnRole(1, {this, [&] { isThere = true; }});
  play(0.9);
  EXPECT_FALSE(isThere);
  play(0.2);
  EXPECT_TRUE(isThere);
  // 1900 - 320 = 1580 lies past the end of the map, so the view stops at 1920 - 640.
  EXPECT_EQ(map_->view->getOffset().x, 1280);
}

}  // namespace
