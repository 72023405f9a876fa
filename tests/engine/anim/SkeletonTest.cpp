/*
 * Plays a small hand-written skeleton in a running scene and checks what it reports, where its
 * bones stand and how many quads it draws. The fixture reads both JSON texts, sends three kinds of
 * report to note() and adds the skeleton to the scene. A test then picks animations, lets time
 * pass through the engine and reads `heard`, a bone's position or the quad count. Picking an
 * animation reports nothing by itself, so a frame has to pass before `heard` is checked.
 */
#include "engine/anim/Skeleton.h"
#include "engine/core/Json.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;

/// A trunk 10 high with an arm on its top; `wave` turns the arm, `step` moves the trunk.
constexpr const char* kSkeleton = R"({"curve": "even",
"bones": [
  {"name": "trunk"},
  {"name": "arm", "parent": "trunk", "at": [0, 10]},
  {"name": "hand", "parent": "arm", "at": [0, 4]}
],
"slots": [["trunk", "wood"], ["hand", "leaf"], ["tail", "wood"]],
"skins": {"bare": {"leaf": ""}},
"animations": {
  "wave": {"length": 1, "events": [[0, "start"], [0.5, "top"]], "turn": {"arm": [[0, 0], [0.5, 90], [1, 0]]}},
  "step": {"length": 0.5, "move": {"trunk": [[0, 0, 0], [0.5, 20, 0]]}},
  "greet": "wave"
}})";
constexpr const char* kAtlas =
    R"({"picture": "", "areas": {"wood": [0, 0, 2, 10, 1, 10], "leaf": [2, 0, 2, 2, 1, 1]}})";

/// Counts what is drawn.
class CountingRenderer : public Renderer {
 public:
  explicit CountingRenderer(const Rect& area) : area_(area) {}
  void quad(const Affine&, const Rect&, Texture*, const Rect&, Color, float, Blend) override { ++quads; }
  const Rect& getVisibleArea() const override { return area_; }
  void pushScissor(const Rect&) override {}
  void popScissor() override {}
  void beginMask(float, bool) override {}
  void endMask() override {}
  void removeMask() override {}
  void setShader(const Shader*) override {}

  // Grows as long as the renderer lives, so tests compare running totals rather than the quads of
  // one drawing.
  int quads = 0;

 private:
  Rect area_;
};

class SkeletonTest : public testing::Test {
 protected:
  SkeletonTest() {
    data = readSkeleton("tree", *readJson(kSkeleton), *readJson(kAtlas), std::make_shared<Texture>(8, 16));
    skeleton = std::make_shared<Skeleton>(data);
    for (const auto kind :
         {AnimationReport::Kind::Started, AnimationReport::Kind::Event, AnimationReport::Kind::Completed}) {
      skeleton->setListener(kind, {&owner, [this](const AnimationReport& report) { note(report); }});
    }
    director().replaceScene(scene);
    scene->addChild(skeleton);
    engine.frame(0);
  }

  void note(const AnimationReport& report) {
    // Indexed by the number of the kind, so the order has to match Started, Event, Completed. An
    // event gives "wave: start"; a start or end carries no event text and gives "wave starts".
    const char* const what[] = {" starts", ": ", " ends"};
    heard.push_back(report.animation + what[static_cast<int>(report.kind)] + report.event);
  }

  // Declared first, so it exists before the other members are built and is destroyed after them.
  TestEngine engine;
  Object owner;
  std::vector<std::string> heard;
  SkeletonDataPtr data;
  std::shared_ptr<Skeleton> skeleton;
  ScenePtr scene = std::make_shared<Scene>();
};

TEST_F(SkeletonTest, ReportsWhatItPlays) {
  skeleton->setAnimation("wave", false);
  skeleton->addAnimation("step", true);
  engine.frame(0.1);
  EXPECT_THAT(heard, ElementsAre("wave starts", "wave: start"));
  heard.clear();
  // Ends at 0.9 and so passes "top" at 0.5; the next frame passes the end at 1, which lets the
  // queued animation start.
  engine.frame(0.8);
  engine.frame(0.2);
  EXPECT_THAT(heard, ElementsAre("wave: top", "wave ends", "step starts"));
  heard.clear();
  // A loop of 0.5 reaches its end twice within a second and reports no new start in between.
  engine.play(1, 0.1);
  EXPECT_THAT(heard, ElementsAre("step ends", "step ends"));
  EXPECT_EQ(skeleton->getAnimation(), "step");
}

TEST_F(SkeletonTest, AMissingAnimationEndsOnceOnTheNextFrame) {
  skeleton->setAnimation("fly", true);
  EXPECT_THAT(heard, ElementsAre());
  engine.play(1, 0.1);
  EXPECT_THAT(heard, ElementsAre("fly starts", "fly ends"));
  // "greet" is just another name for "wave": its events come, but under the name that was asked
  // for.
  skeleton->addAnimation("greet", false);
  engine.frame(0.1);
  EXPECT_EQ(heard.back(), "greet: start");
}

TEST_F(SkeletonTest, AnAnimationSetByAListenerSilencesTheOneBefore) {
  // Takes the place of the fixture's listener for events, hence its own call of note().
  skeleton->setListener(AnimationReport::Kind::Event, {&owner, [this](const AnimationReport& report) {
                                                         note(report);
                                                         skeleton->setAnimation("step", false);
                                                       }});
  skeleton->setAnimation("wave", false);
  // Long enough to pass "top" at 0.5 and the end at 1, yet neither may be heard after the listener
  // has switched at 0.
  engine.frame(2);
  EXPECT_THAT(heard, ElementsAre("wave starts", "wave: start"));
  engine.frame(0.1);
  EXPECT_EQ(heard.back(), "step starts");
}

TEST_F(SkeletonTest, BonesFollowTheirParentsAndHigherTracksLieOverLowerOnes) {
  // At rest the offsets add up: 10 for the arm and 4 for the hand.
  EXPECT_EQ(skeleton->getBonePosition("hand"), (Vec2{0, 14}));
  skeleton->setAnimation("step", false);
  skeleton->setAnimation("wave", false, 1);
  // Half of "step" moves the trunk by 10, and half of the first turn is 45°, which carries the
  // hand 4 · sin 45° to the right.
  engine.frame(0.25);
  EXPECT_NEAR(skeleton->getBonePosition("trunk").x, 10, 0.01);
  EXPECT_NEAR(skeleton->getBonePosition("hand").x, 10 + 4 * std::sqrt(0.5), 0.01);
  // At 90° the arm points right: x is 20 + 4, and y falls back to the arm's own height of 10.
  engine.frame(0.25);
  EXPECT_NEAR(skeleton->getBonePosition("hand").x, 24, 0.01);
  EXPECT_NEAR(skeleton->getBonePosition("hand").y, 10, 0.01);
  EXPECT_EQ(skeleton->getBonePosition("foot"), Vec2());
}

TEST_F(SkeletonTest, KeepsItsOwnSpeedAndRests) {
  skeleton->setTimeScale(0.5);
  skeleton->setAnimation("step", false);
  // At half speed this is 0.25 of the animation, so the trunk has gone 10 of its 20.
  engine.frame(0.5);
  EXPECT_NEAR(skeleton->getBonePosition("trunk").x, 10, 0.01);
  skeleton->setPaused(true);
  engine.frame(0.5);
  EXPECT_NEAR(skeleton->getBonePosition("trunk").x, 10, 0.01);
}

TEST_F(SkeletonTest, OutsideTheScreenNothingIsDrawnButItsTimeGoesOn) {
  CountingRenderer renderer({0, 0, 100, 100});
  skeleton->setPosition({50, 50});
  skeleton->setAnimation("wave", true);
  EXPECT_TRUE(director().draw(renderer));
  EXPECT_EQ(renderer.quads, 2);
  engine.frame(0.1);
  EXPECT_TRUE(director().draw(renderer));

  // Far right of the visible area of 100, so the count has to stay at 4.
  skeleton->setPosition({500, 50});
  director().draw(renderer);
  EXPECT_EQ(renderer.quads, 4);
  heard.clear();
  engine.play(1, 0.1);
  // Nothing visible has changed, so there is no need to draw, though the loop went on reporting.
  EXPECT_FALSE(director().draw(renderer));
  EXPECT_FALSE(heard.empty());
  skeleton->setPosition({50, 50});
  director().draw(renderer);
  EXPECT_EQ(renderer.quads, 6);
}

TEST_F(SkeletonTest, SkinsChangePictures) {
  CountingRenderer renderer({-50, -50, 100, 100});
  // The skin gives "leaf" an empty picture, which leaves the trunk's quad alone.
  skeleton->setSkin("bare");
  director().draw(renderer);
  EXPECT_EQ(renderer.quads, 1);
  // An unknown skin brings the usual pictures back: 1 + 2 quads.
  skeleton->setSkin("unknown");
  director().draw(renderer);
  EXPECT_EQ(renderer.quads, 3);
}

TEST_F(SkeletonTest, WhatRefersToNothingIsNamedAndLeftOut) {
  EXPECT_TRUE(engine.hasLogged("The skeleton tree has no bone \"tail\""));
  EXPECT_EQ(data->slots.size(), 2U);
  // Nearly every field is of the wrong kind, and atlas and texture are absent; reading and playing
  // this just has to come through without a crash.
  const auto strange = readSkeleton("strange", *readJson(R"({"bones": 3, "slots": [[], 1, ["a", 2]],
      "animations": {"x": {"length": "long", "turn": {"a": 1}, "events": [[]]}, "y": "z"}})"),
                                    Value(), nullptr);
  const auto node = std::make_shared<Skeleton>(strange);
  node->setAnimation("x", true);
  node->addAnimation("y", true);
  scene->addChild(node);
  engine.play(0.1);
}

}  // namespace
}  // namespace engine
