/*
 * Checks how fingers become taps, drags and pinches, and how the camera zooms round a point. The
 * fixture feeds touches to the listener of an SlgMapTouch and collects what its callbacks report;
 * the camera is tried apart from it, on two plain nodes.
 */
#include <gtest/gtest.h>

#include "engine/scene/Node.h"
#include "support/TestEngine.h"
#include "ui/slg/SlgMapCamera.h"
#include "ui/slg/SlgMapTouch.h"

namespace {

using engine::Touch;
using engine::Vec2;

/// Fingers that go their way on the map.
class SlgMapTouchTest : public testing::Test {
 protected:
  void put(int id, Vec2 place) { listener_.began({id, place, place, place}); }
  // A move carries nothing but the new place, and a lift not even that, so touch_ has to remember
  // the rest by itself.
  void move(int id, Vec2 place) { listener_.allMoved({{id, {}, {}, place}}); }
  void lift(int id) { listener_.ended({id, {}, {}, {}}); }

  Vec2 dragged_;
  float zoom_ = 1;
  std::vector<Vec2> taps_;
  int releases_ = 0;
  SlgMapTouch touch_{{.press = [](Vec2) {},
                      .drag = [this](Vec2 way) { dragged_ = dragged_ + way; },
                      .pinch = [this](float change, Vec2) { zoom_ += change; },
                      .tap = [this](Vec2 point) { taps_.push_back(point); },
                      .release = [this] { ++releases_; }}};
  // It comes from touch_, which must therefore be declared before it.
  engine::TouchListener listener_ = touch_.listener();
};

TEST_F(SlgMapTouchTest, AShortWayIsATapWhereItBegan) {
  put(0, {100, 100});
  // Ten points are still a tap, and it is reported where the finger came down, not at 110.
  move(0, {110, 100});
  lift(0);
  EXPECT_EQ(taps_, std::vector{Vec2(100, 100)});

  put(0, {100, 100});
  // Eleven points are too many. Coming back to the start doesn't make it a tap again, so the count
  // stays at 1.
  move(0, {111, 100});
  move(0, {100, 100});
  lift(0);
  EXPECT_EQ(taps_.size(), 1);
}

TEST_F(SlgMapTouchTest, FingersThatComeAndGoOneByOneDontThrowTheMap) {
  put(0, {100, 100});
  move(0, {130, 100});
  EXPECT_EQ(dragged_, Vec2(30, 0));
  put(1, {430, 100});
  move(1, {530, 100});  // the distance is measured from here
  // The distance between the fingers grows from 530 - 130 = 400 to 725, and these 325 add 0.5 to
  // the zoom.
  move(1, {855, 100});
  EXPECT_FLOAT_EQ(zoom_, 1.5F);
  lift(0);
  EXPECT_EQ(releases_, 1);
  // If this finger dragged, the map would leap by -755 and 400.
  move(1, {100, 500});
  EXPECT_EQ(dragged_, Vec2(30, 0)) << "the last finger of a pinch doesn't drag";
  lift(1);
  EXPECT_TRUE(taps_.empty());
}

TEST(SlgMapCameraTest, WhatLiesUnderTheFingersStaysThere) {
  const TestEngine engine;
  engine::Node view;
  view.setContentSize({640, 1136});
  const auto content = std::make_shared<engine::Node>();
  view.addChild(content);
  SlgMapCamera camera(view, *content);
  camera.jumpToMapPos({5000, 7000});
  // It is a quarter of the view's width and three quarters of its height, the same point as the
  // anchor {0.25, 0.75} below.
  const Vec2 fingers{160, 852};
  const Vec2 below = camera.toLayout(fingers);
  const auto expectThere = [&] {
    EXPECT_NEAR(camera.toLayout(fingers).x, below.x, 0.1);
    EXPECT_NEAR(camera.toLayout(fingers).y, below.y, 0.1);
  };
  // The scale stops at 1.6 instead of 2, so 640 / 1.6 = 400 of the map's width is seen.
  camera.setMapScale(2, {0.25F, 0.75F});
  EXPECT_FLOAT_EQ(camera.getMapScale(), 1.6F);
  expectThere();
  EXPECT_NEAR(camera.getSeen().width, 400, 0.01);
  camera.setMapScale(1.5F, {0.25F, 0.75F});
  // 1.5 is more than the map keeps once it is let go. The first call says that there is something
  // to restore and the second that there isn't; the scale ends at 1.2, round the same point.
  EXPECT_TRUE(camera.restorMapScale(0.1));
  EXPECT_FALSE(camera.restorMapScale(0.1));
  EXPECT_FLOAT_EQ(camera.getMapScale(), 1.2F);
  expectThere();
}

}  // namespace
