/*
 * Draws small scenes off-screen and compares single pixels with the colours worked out for them.
 * box() and quarters() supply plain shapes and a picture whose corners can be told apart, and at()
 * takes a screenshot, reads the file back and picks one point. Scene coordinates start at the
 * bottom left, picture rows at the top. Other tests count calls of draw() to see when a drawing is
 * spared. A sprite is placed by its centre, a colour layer by its lower left corner.
 */
#include <fstream>

#include "engine/draw/ClippingNode.h"
#include "engine/draw/ColorLayer.h"
#include "engine/draw/FlowingSprite.h"
#include "engine/draw/NineSlice.h"
#include "engine/draw/Png.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "engine/system/Screen.h"
#include "engine/widgets/Panel.h"
#include "support/OffscreenScreen.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

constexpr Color kRed{255, 0, 0};
constexpr Color kGreen{0, 255, 0};
constexpr Color kBlue{0, 0, 255};
constexpr Color kBlack{0, 0, 0};

/// A scene of 40 × 40 on as many pixels, drawn off-screen and read back.
class DrawTest : public testing::Test {
 protected:
  // One unit of the scene is one pixel, so a point can be looked up directly.
  DrawTest() : engine(makeOffscreenScreen({40, 40})) {
    director().setVisibleSize({40, 40});
    scene = std::make_shared<Scene>();
    director().replaceScene(scene);
  }

  std::shared_ptr<ColorLayer> box(Color color, const Rect& place, int z = 0, int opacity = 255) {
    auto node = std::make_shared<ColorLayer>(color, opacity, Size{place.width, place.height});
    node->setPosition({place.x, place.y});
    scene->addChild(node, z);
    return node;
  }

  /// The colour at a point of the scene.
  Color at(int x, int y) {
    const std::string path = files().getWritablePath() + "shot.png";
    EXPECT_TRUE(screen().saveScreenshot(path));
    const auto image = readPng(files().read(path).value_or(""));
    // A failed reading looks like black, which is why the screenshot is also expected to succeed.
    if (!image) return {};
    // Rows run from the top and take 40 pixels of 4 bytes: the point (0, 39) is the very first
    // pixel.
    const std::uint8_t* pixel = &image->pixels[static_cast<std::size_t>((39 - y) * 40 + x) * 4];
    return {pixel[0], pixel[1], pixel[2]};
  }

  /// A picture of four quarters: red and green above, blue and black below.
  static Picture quarters(int side) {
    auto texture = std::make_shared<Texture>(side, side);
    std::vector<std::uint8_t> pixels;
    // Row 0 is the top one, so red and green come first.
    for (int y = 0; y < side; ++y) {
      for (int x = 0; x < side; ++x) {
        const Color color = y < side / 2 ? (x < side / 2 ? kRed : kGreen) : (x < side / 2 ? kBlue : kBlack);
        pixels.insert(pixels.end(), {color.r, color.g, color.b, 255});
      }
    }
    texture->update(0, 0, side, side, std::move(pixels));
    return {texture, {0, 0, static_cast<float>(side), static_cast<float>(side)}};
  }

  TestEngine engine;
  ScenePtr scene;
};

TEST_F(DrawTest, DrawsByDepthAndBlendsWithWhatLiesBelow) {
  box(kRed, {0, 0, 30, 40}, 1);
  box(kGreen, {10, 0, 30, 40});
  // An opacity of 51 is a fifth: red keeps 255 · 0.8 = 204 and blue adds 255 · 0.2 = 51.
  box(kBlue, {0, 0, 40, 20}, 2, 51);
  EXPECT_EQ(at(15, 30), kRed);
  EXPECT_EQ(at(35, 30), kGreen);
  EXPECT_EQ(at(15, 10), (Color{204, 0, 51}));
}

TEST_F(DrawTest, WhatIsDrawnTogetherDoesntPassWhatLiesBetween) {
  box(kRed, {0, 0, 20, 20});
  const auto picture = std::make_shared<Sprite>(quarters(20));
  // Covers 5 to 25 both ways, thus part of the red box, and leaves the first green box free.
  picture->setPosition({15, 15});
  scene->addChild(picture);
  box(kGreen, {30, 30, 5, 5});  // goes to the card with the red box
  box(kBlue, {18, 18, 5, 5});   // and this one doesn't
  EXPECT_EQ(at(2, 2), kRed);
  EXPECT_EQ(at(8, 22), kRed) << "of the picture";
  EXPECT_EQ(at(22, 10), kBlack);
  EXPECT_EQ(at(32, 32), kGreen);
  EXPECT_EQ(at(20, 20), kBlue);
}

TEST_F(DrawTest, ShowsPicturesUprightTintedAndMirrored) {
  const auto sprite = std::make_shared<Sprite>(quarters(20));
  sprite->setPosition({20, 20});
  scene->addChild(sprite);
  EXPECT_EQ(at(12, 28), kRed);
  EXPECT_EQ(at(28, 28), kGreen);
  EXPECT_EQ(at(12, 12), kBlue);
  sprite->setFlipped(true, false);
  EXPECT_EQ(at(12, 28), kGreen);
  sprite->setFlipped(false, false);
  // A positive angle turns clockwise and takes the red quarter from the upper left to the upper
  // right.
  sprite->setRotation(90);
  EXPECT_EQ(at(28, 28), kRed);
  // The tint multiplies each channel: red becomes 128, while green and blue were 0 already.
  sprite->setColor({128, 255, 255});
  EXPECT_EQ(at(28, 28), (Color{128, 0, 0}));
}

TEST_F(DrawTest, ASpriteStaysFlippedWhenItsPictureChanges) {
  const auto sprite = std::make_shared<Sprite>(quarters(20));
  sprite->setPosition({20, 20});
  sprite->setFlipped(true, false);
  // The larger picture fills the scene, and its upper left shows green only if the flip was kept.
  sprite->setPicture(quarters(40));
  scene->addChild(sprite);
  EXPECT_EQ(at(5, 35), kGreen);
}

TEST_F(DrawTest, APictureFlowsOverItsSurface) {
  const auto strip = std::make_shared<FlowingSprite>();
  strip->setPicture(quarters(20));
  strip->setContentSize({40, 40});
  strip->setPosition({20, 20});
  scene->addChild(strip);
  EXPECT_EQ(at(5, 35), kRed);
  // The point lies 15 from the left and 25 from the top; 25 is 5 in the second repeat, which is
  // the green quarter.
  EXPECT_EQ(at(15, 15), kGreen) << "it repeats itself";
  // Half a picture per second: after one second the colours have moved by 10, so red and green
  // change places.
  strip->setFlow({0.5F, 0});
  engine.play(1);
  EXPECT_EQ(at(15, 35), kRed);
  EXPECT_EQ(at(5, 15), kGreen);
}

TEST_F(DrawTest, AddsLight) {
  box({100, 0, 0}, {0, 0, 40, 40});
  const auto light = std::make_shared<Sprite>(quarters(40));
  light->setPosition({20, 20});
  light->setBlend(Blend::Additive);
  // Dims the picture to 100, so the red quarter gives 100 + 100 = 200, and the green one 100 on
  // top of the red ground.
  light->setColor({100, 100, 100});
  scene->addChild(light);
  EXPECT_EQ(at(10, 30), (Color{200, 0, 0}));
  EXPECT_EQ(at(30, 30), (Color{100, 100, 0}));
}

TEST_F(DrawTest, StretchesAllButTheCorners) {
  // Insets of 4 on a side of 8 make each corner a whole quarter of the picture.
  const auto frame = std::make_shared<NineSlice>(quarters(8), Insets{4, 4, 4, 4});
  frame->setContentSize({40, 40});
  scene->addChild(frame);
  EXPECT_EQ(at(1, 38), kRed);
  EXPECT_EQ(at(38, 38), kGreen);
  EXPECT_EQ(at(1, 1), kBlue);
}

TEST_F(DrawTest, CutsAHoleIntoALayerAndClipsToAShape) {
  box(kRed, {0, 0, 40, 40});
  const auto stencil = std::make_shared<ColorLayer>(kBlack, 255, Size{10, 10});
  stencil->setPosition({15, 15});
  // With `true` the stencil, 15 to 25 both ways, is a hole: the red ground shows through it and
  // green surrounds it.
  const auto clipping = std::make_shared<ClippingNode>(stencil, true);
  clipping->addChild(std::make_shared<ColorLayer>(kGreen, 255, Size{40, 40}));
  scene->addChild(clipping);
  box(kBlue, {0, 0, 40, 5});
  EXPECT_EQ(at(20, 20), kRed);
  EXPECT_EQ(at(5, 20), kGreen);
  EXPECT_EQ(at(20, 2), kBlue) << "what comes after isn't clipped";

  // The stencil is used again below, so the first node leaves the scene before the other one
  // comes.
  clipping->removeSelf();
  const auto inside = std::make_shared<ClippingNode>(stencil);
  inside->addChild(std::make_shared<ColorLayer>(kGreen, 255, Size{40, 40}));
  scene->addChild(inside);
  EXPECT_EQ(at(20, 20), kGreen);
  EXPECT_EQ(at(5, 20), kRed);
}

TEST_F(DrawTest, AHoleMovesWithItsStencil) {
  const auto stencil = std::make_shared<ColorLayer>(kBlack, 255, Size{10, 10});
  const auto clipping = std::make_shared<ClippingNode>(stencil, true);
  clipping->addChild(std::make_shared<ColorLayer>(kGreen, 255, Size{40, 40}));
  scene->addChild(clipping);
  EXPECT_EQ(at(5, 5), kBlack);
  // The stencil isn't added to the scene itself, yet its action has to run and the picture has to
  // follow.
  stencil->runAction(action::moveTo(0.1, {20, 20}));
  engine.play(0.2);
  EXPECT_EQ(at(5, 5), kGreen);
  EXPECT_EQ(at(25, 25), kBlack);
}

TEST_F(DrawTest, PanelsClipWhatLiesInPanelsInThem) {
  const auto panel = [](Size size) {
    auto made = std::make_shared<Panel>();
    made->setContentSize(size);
    made->setClipping(true);
    return made;
  };
  const auto outer = panel({30, 30});
  const auto inner = panel({20, 20});
  // The inner panel reaches from 20 to 40, but the outer one ends at 30, so red may show from 20
  // to 30 only.
  inner->setPosition({20, 20});
  inner->addChild(std::make_shared<ColorLayer>(kRed, 255, Size{40, 40}));
  outer->addChild(inner);
  scene->addChild(outer);
  // Added last, it has to show at x = 5, outside both panels, which proves that the clipping has
  // ended.
  box(kBlue, {0, 0, 10, 40});
  EXPECT_EQ(at(25, 25), kRed);
  EXPECT_EQ(at(35, 25), kBlack);
  EXPECT_EQ(at(25, 15), kBlack);
  EXPECT_EQ(at(5, 35), kBlue);
}

TEST_F(DrawTest, AFrameIsOnlyDrawnWhenSomethingVisibleHasChanged) {
  struct Counter : Node {
    int drawn = 0;
    void draw(Renderer&) override { ++drawn; }
  };
  const auto counter = std::make_shared<Counter>();
  scene->addChild(counter);
  const auto parent = std::make_shared<Node>();
  const auto child = std::make_shared<ColorLayer>(kGreen, 255, Size{10, 10});
  parent->addChild(child);
  scene->addChild(parent);
  engine.frame();
  // Nothing changed since the frame before, so the count stays at 1.
  engine.frame();
  EXPECT_EQ(counter->drawn, 1);

  parent->setVisible(false);
  engine.frame();
  EXPECT_EQ(counter->drawn, 2);
  // The parent is hidden, so this change must not cause a drawing; showing the parent again does.
  child->setPositionX(20);
  engine.frame();
  EXPECT_EQ(counter->drawn, 2) << "what is hidden changes unseen";
  parent->setVisible(true);
  engine.frame();
  EXPECT_EQ(counter->drawn, 3);
}

TEST_F(DrawTest, WhatIsOutOfViewWithAllItsReachIsLeftOut) {
  struct Counter : ColorLayer {
    Counter() : ColorLayer(kGreen, 255, {10, 10}) {}
    int drawn = 0;
    void draw(Renderer& renderer) override {
      ++drawn;
      ColorLayer::draw(renderer);
    }
  };
  const auto place = std::make_shared<Node>();
  const auto thing = std::make_shared<Counter>();
  place->addChild(thing);
  // Relative to the node, and wide enough for every place its child takes here: x from -10 to 10.
  place->setReach({-10, 0, 20, 10});
  // The reach now spans 50 to 70, beyond the scene's 40, so the child's draw() isn't called.
  place->setPosition({60, 0});
  scene->addChild(place);
  EXPECT_EQ(at(35, 5), kBlack);
  EXPECT_EQ(thing->drawn, 0);
  thing->setPosition({-10, 0});
  // The reach spans 35 to 55 and touches the scene; the child lies at 35 to 45 and covers the
  // point looked at.
  place->setPosition({45, 0});
  EXPECT_EQ(at(37, 5), kGreen);
  engine.frame();
  // A change inside a node that has a reach still has to bring a new drawing.
  thing->setColor(kBlack);
  engine.frame();
  EXPECT_EQ(at(37, 5), kBlack);
}

TEST_F(DrawTest, OnlyWhatIsWhollyCoveredIsForgotten) {
  box(kRed, {0, 0, 40, 40});
  const auto slanted = box(kGreen, {20, 20, 50, 50});
  // Puts the centre at (20, 20).
  slanted->setAnchorPoint({0.5F, 0.5F});
  // The turned square reaches 25 · √2 ≈ 35.4 along the axes. The point (1, 1) is 19 + 19 = 38 away
  // by that measure and stays red, although the square's upright bounds cover the whole scene.
  slanted->setRotation(45);
  EXPECT_EQ(at(1, 1), kRed);
  EXPECT_EQ(at(20, 20), kGreen);
  slanted->setScale(2);
  EXPECT_EQ(at(1, 1), kGreen);
  // Flattened to nothing, it covers nothing, so the red box below must still be drawn.
  slanted->setScale(2, 0);
  EXPECT_EQ(at(1, 1), kRed);
}

TEST_F(DrawTest, AShaderOfOneNodeLeavesItsNeighboursAlone) {
  class Inverted : public Sprite {
   public:
    using Sprite::Sprite;
    Shader shader{"texel.rgb = limit.rgb - texel.rgb;"};

   protected:
    void draw(Renderer& renderer) override {
      renderer.setShader(&shader);
      Sprite::draw(renderer);
      // The shader stays set until it is taken back, and the box drawn next would get it too.
      renderer.setShader(nullptr);
    }
  };
  const auto inverted = std::make_shared<Inverted>(quarters(20));
  // With a limit of 1 in each channel, red turns into cyan.
  inverted->shader.setValue("limit", {1, 1, 1, 1});
  inverted->setPosition({10, 10});
  scene->addChild(inverted);
  box(kRed, {20, 0, 20, 20});
  EXPECT_EQ(at(5, 15), (Color{0, 255, 255}));
  EXPECT_EQ(at(30, 10), kRed);
}

TEST_F(DrawTest, CapturesANodeAsATexture) {
  const auto node = box(kRed, {0, 0, 20, 20});
  node->setCascade(false);
  const auto corner = std::make_shared<ColorLayer>(kGreen, 255, Size{10, 10});
  node->addChild(corner);
  const TexturePtr texture = screen().capture(*node);
  // Takes the original away, so what is seen afterwards comes from the texture alone.
  node->removeSelf();
  const auto copy = std::make_shared<Sprite>(Picture{texture, {0, 0, 20, 20}});
  // Covers 20 to 40; green at its lower left shows that the capture kept the child and stands
  // upright.
  copy->setPosition({30, 30});
  scene->addChild(copy);
  EXPECT_EQ(at(25, 25), kGreen);
  EXPECT_EQ(at(35, 35), kRed);
  EXPECT_EQ(at(5, 5), kBlack);
}

TEST_F(DrawTest, AMissingOrBrokenPictureShowsNothingAndIsNamedOnce) {
  // Begins like a real PNG, so the reader fails on the content and not on the signature.
  std::ofstream(files().getWritablePath() + "broken.png") << "\x89PNG\r\n\x1a\nand no more";
  for (const std::string path : {"none.png", "broken.png"}) {
    scene->addChild(std::make_shared<Sprite>(path));
    // The second sprite of the same path must not log the failure again.
    scene->addChild(std::make_shared<Sprite>(path));
    EXPECT_EQ(at(20, 20), kBlack);
    EXPECT_EQ(std::count_if(engine.log.begin(), engine.log.end(),
                            [&](const std::string& line) { return line.find(path) != std::string::npos; }),
              1);
  }
}

}  // namespace
}  // namespace engine
