/*
 * Plays timed color changes on a node, one frame at a time, and reads the result from the red
 * channel of its color, where a full channel is 255 and fractions are cut off.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/TestEngine.h"
#include "ui/common/ColorComp.h"

namespace {

class ColorCompTest : public testing::Test {
 protected:
  ColorCompTest() {
    scene->addChild(node);
    engine::director().replaceScene(scene);
    engine.frame();
  }
  engine::Callback count() {
    return {&owner, [this] { ++ends; }};
  }
  int gray() const { return node->getColor().r; }

  TestEngine engine;
  engine::ScenePtr scene = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::Node> node = std::make_shared<engine::Node>();
  ColorComp& colors = ColorComp::decorate(*node);
  engine::Object owner;
  int ends = 0;
};

TEST_F(ColorCompTest, ChangesEndExactlyAtTheirTarget) {
  // Two changes overlap here, each with an end callback, yet ends rises to 1 in all. After 0.25 of
  // 0.5 s the first is halfway: 255 * 0.5 = 127.5, read as 127.
  colors.setAttrTo(ColorComp::k, 0.5, 0, count());
  colors.setAttrTo(ColorComp::f, 0.3, 1, count());
  engine.frame(0.25);
  EXPECT_EQ(gray(), 127);
  EXPECT_EQ(ends, 0);
  engine.frame(0.3);
  EXPECT_EQ(gray(), 0);
  engine.frame(0.3);
  EXPECT_EQ(gray(), 0);
  EXPECT_EQ(ends, 1);
  // A duration of zero takes effect at once, without waiting for a frame.
  colors.setAttrTo(ColorComp::k, 0, 1);
  EXPECT_EQ(gray(), 255);
}

TEST_F(ColorCompTest, APlayGoesThroughItsKeys) {
  // At 0.3 s the value is halfway to the second key, 127. At 0.7 s it is halfway from 1 to 0.2, so
  // 0.6 * 255 = 153. At 0.9 s the last key holds, 0.2 * 255 = 51, and the callback has run once.
  colors.play({{.t = 0, .k = 0}, {.t = 0.6, .k = 1}, {.t = 0.8, .k = 0.2F}}, count());
  engine.frame(0.3);
  EXPECT_EQ(gray(), 127);
  engine.frame(0.4);
  EXPECT_EQ(gray(), 153);
  EXPECT_EQ(ends, 0);
  engine.frame(0.2);
  EXPECT_EQ(gray(), 51);
  EXPECT_EQ(ends, 1);
  engine.frame(1);
  EXPECT_EQ(ends, 1);
}

TEST_F(ColorCompTest, DiesWithItsNode) {
  colors.setAttrTo(ColorComp::f, 0.1, 1, count());
  node->removeSelf();
  // Drops the fixture's own reference to the node. From here on colors must not be used, as it
  // refers to something that belonged to the node.
  node.reset();
  engine.play(1);
  EXPECT_EQ(ends, 0);
}

}  // namespace
