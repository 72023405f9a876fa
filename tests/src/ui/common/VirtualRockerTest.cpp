/*
 * Drags a finger across the scene and checks what the rocker's hooks report: nothing for a tap,
 * otherwise the way from where the finger went down, limited by the rocker's edge.
 */
#include "support/UiTest.h"
#include "ui/common/VirtualRocker.h"

namespace {

using engine::Vec2;

using VirtualRockerTest = UiTest;

TEST_F(VirtualRockerTest, ARockerFollowsTheFingerUpToItsEdge) {
  std::optional<Vec2> released;
  std::vector<Vec2> rocked;
  const auto rocker = std::make_shared<VirtualRocker>(
      VirtualRocker::Hooks{.onRock = {this, [&](Vec2 vec, double) { rocked.push_back(vec); }},
                           .onRockerRelease = {this, [&](std::optional<Vec2> vec) { released = vec; }}});
  Game->getNowScenceObj()->addChild(rocker);
  const auto drag = [this](Vec2 way) {
    const Vec2 start{300, 300};
    engine::touches().began(0, start);
    engine::touches().moved({{0, start + way}});
    // Rocking is reported as time passes, so a moment is played while the finger is still down.
    play(0.05);
    engine::touches().ended(0, start + way);
  };
  drag({7, 7});
  EXPECT_FALSE(released) << "that was a tap";
  EXPECT_TRUE(rocked.empty());
  drag({0, 12});
  EXPECT_EQ(released, Vec2(0, 12));
  drag({900, 0});
  EXPECT_EQ(rocked.size(), 2);
  EXPECT_EQ(released, rocked.back());
  EXPECT_LT(released->x, 200);
  play(1);
  // No further reports come once the finger is up.
  EXPECT_EQ(rocked.size(), 2);
}

}  // namespace
