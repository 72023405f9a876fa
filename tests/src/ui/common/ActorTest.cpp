/*
 * Checks how Actor and Spine play animations, wait for their files and report ends, how spine_util
 * reuses battle effects, and how ActorLook computes colors. Nodes go onto a fresh scene through
 * show() or figure(), engine.play() moves the time, and callbacks made by count() add to ends. The
 * waits follow from the lengths of the animations, such as 0.5 s for hurt and 0.8 s for walk.
 */
#include "config/BaseAttendantConfig.h"
#include "config/EffMgrConfig.h"
#include "config/MonsterConfig.h"
#include "data/ConfigCom.h"
#include "data/StringCfgCom.h"
#include "engine/anim/Skeleton.h"
#include "engine/anim/Skeletons.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Files.h"
#include "support/DrawnColor.h"
#include "support/TestEngine.h"
#include "ui/common/Actor.h"
#include "ui/common/Spine.h"
#include "util/SpineUtil.h"

namespace {

using engine::AnimationReport;
using testing::ElementsAre;

class ActorTest : public testing::Test {
 protected:
  ActorTest() {
    ConfigCom::PreInit();
    stringCfgCom.load();
    // This cache outlives a single test; a scale kept from an earlier one would otherwise show up
    // here.
    spine_util::clearBatCache();
    engine::director().replaceScene(scene);
  }

  template <class T>
  std::shared_ptr<T> show(std::shared_ptr<T> node) {
    scene->addChild(node);
    engine.frame();
    return node;
  }
  std::shared_ptr<Actor> figure(Actor::Params params = {}) {
    return show(std::make_shared<Actor>("battle/model/2102/skeleton", std::move(params)));
  }
  engine::Callback count() {
    return {&owner, [this] { ++ends; }};
  }

  // Declared first, so the engine exists before the owner and the scene and is destroyed after
  // them.
  TestEngine engine;
  engine::Object owner;
  int ends = 0;
  engine::ScenePtr scene = std::make_shared<engine::Scene>();
};

TEST_F(ActorTest, StandsInTheMiddleOfItsBox) {
  const auto whole = figure({.ani = "idle"});
  // The scale goes into the size of the figure: the box halves while the actor's own scale stays
  // 1.
  const auto half = figure({.scale = 0.5F, .x = 100.0F});
  EXPECT_NEAR(half->getContentHeight(), whole->getContentHeight() / 2, 0.5);
  EXPECT_GT(half->getContentHeight(), 240);  // the figure and the ears
  EXPECT_EQ(half->getScaleX(), 1);
  EXPECT_EQ(half->getDisplayNode()->convertToWorld({0, 0}), (engine::Vec2{100, 0}));
  EXPECT_EQ(half->getState(), "");
  EXPECT_EQ(whole->getState(), "idle");
}

TEST_F(ActorTest, PlaysAnimationsByTheRules) {
  std::vector<std::string> started;
  const auto hear = [&started](const AnimationReport& report) { started.push_back(report.animation); };
  const auto actor = figure({.ani = "idle", .handle = {{AnimationReport::Kind::Started, {&owner, hear}}}});
  // Asking for the animation that is already running must not start it again, so started still
  // holds one idle.
  actor->changeAnimation("idle", true);
  engine.frame();
  EXPECT_THAT(started, ElementsAre("idle"));
  // The state names idle, which is to follow, right away, though attack is played first.
  actor->changeAnimation("attack", true, "idle", true);
  EXPECT_EQ(actor->getState(), "idle");
  engine.play(1);
  EXPECT_THAT(started, ElementsAre("idle", "attack", "idle"));

  actor->playSeq({"hurt", "walk"}, count(), true);
  EXPECT_EQ(actor->getState(), "hurt");
  // hurt ends at 0.5 s, walk at 1.3 s and again at 2.1 s. Two ends within 2.2 s show that just the
  // last animation loops; the pair would need 2.6 s to end twice.
  engine.play(0.5 + 2 * 0.8 + 0.1);
  EXPECT_EQ(ends, 2);
  actor->unregisterEvent();
  engine.play(2);
  EXPECT_EQ(ends, 2);
}

TEST_F(ActorTest, AStandInShowsUntilTheFilesAreThere) {
  engine::files().addSearchPathInFront(engine::files().getWritablePath());
  const auto actor = show(
      std::make_shared<Actor>("battle/model/7777/skeleton", Actor::Params{.ani = "idle", .scale = 0.5F}));
  EXPECT_TRUE(engine.hasLogged("battle/model/7777/skeleton.skel"));
  const engine::Size standIn = actor->getContentSize();
  actor->playSeq({"hurt", "walk"}, count());
  actor->stopAllActions();  // doesn't stop the wait
  const std::string folder = engine::files().getWritablePath() + "battle/model/7777/";
  engine::files().createDirectory(folder);
  for (const char* name : {"skeleton.skel", "skeleton.atlas", "skeleton.png"}) {
    engine::files().write(folder + name, *engine::files().read(std::string("battle/model/2306/") + name));
  }
  engine.play(1.1);
  EXPECT_NE(actor->getContentSize(), standIn);
  EXPECT_EQ(actor->getSkeleton()->getAnimation(), "walk");
  EXPECT_EQ(ends, 0);
  engine.play(1);
  EXPECT_EQ(ends, 1) << "who waits for the end still hears of it";
}

TEST_F(ActorTest, SpeaksInABubbleAndTakesTouches) {
  const auto actor = figure({.ani = "idle"});
  actor->chat("此山是我开", 1, 0.1, "attack", count());
  engine.play(1);
  EXPECT_EQ(actor->getSkeleton()->getAnimation(), "idle");
  engine.play(1);
  EXPECT_EQ(ends, 1);
  actor->onTouch({&owner, [](engine::Widget&, engine::TouchPhase) {}});
  actor->onTouch({});
}

TEST_F(ActorTest, ParticlesStartAfterTheirDelay) {
  const auto actor = show(std::make_shared<Actor>(
      "particles/qipao-01.plist", Actor::Params{.animType = ActorType::particle, .animDelayTime = 0.5}));
  EXPECT_EQ(actor->getDisplayNode(), nullptr);
  // The delay is 0.5 s, and the single frame run by show() is far shorter, so the display node
  // appears during this wait.
  engine.play(0.6);
  EXPECT_NE(actor->getDisplayNode(), nullptr);
}

TEST_F(ActorTest, SpinesPlayOnceAndInTurn) {
  EXPECT_EQ(Spine::create("no such effect"), nullptr);
  const auto spine = show(Spine::create("2105"));
  EXPECT_EQ(spine->getState(), "idle");
  // Unlike playSeq, this repeats the list as a whole: hurt until 0.5 s, walk until 1.3 s, then
  // hurt again. The checks lie at 0.55 s and 1.35 s.
  spine->loopPlayAnimation({"hurt", "walk"}, 3);
  EXPECT_EQ(spine->getState(), "hurt");
  engine.play(0.55);
  EXPECT_EQ(spine->getState(), "walk");
  engine.play(0.8);
  EXPECT_EQ(spine->getState(), "hurt");

  // The flip lives in the sign of the x scale, and a later setScale must keep it.
  spine->setFlippedX(true);
  spine->setScale(2);
  EXPECT_EQ(spine->getScaleX(), -2);
  EXPECT_EQ(spine->getScaleY(), 2);

  // The spine leaves its parent after the one run; the test's own pointer keeps it alive for the
  // last check.
  spine->playAnimationOnce("hurt", true, count());
  engine.play(0.6);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(spine->getParent(), nullptr);
}

TEST_F(ActorTest, BattleEffectsKeepTheirFirstScale) {
  const auto boundsAt = [](const char* path, float scale) {
    return spine_util::createSpine(path, {.scale = scale, .isBattleActor = true}).node->getBounds();
  };
  const char* const effect = "battle/skill/fire-strike/skeleton";
  // An effect keeps the scale of its first creation until the cache is cleared, after which 2 /
  // 0.5 gives 4 times the width. A model follows the scale given each time.
  const engine::Rect first = boundsAt(effect, 0.5F);
  EXPECT_EQ(boundsAt(effect, 2), first);
  spine_util::clearBatCache();
  EXPECT_NEAR(boundsAt(effect, 2).width, first.width * 4, 0.1);
  const char* const model = "battle/model/2102/skeleton";
  EXPECT_NEAR(boundsAt(model, 1).width, boundsAt(model, 0.5F).width * 2, 0.1);
}

TEST_F(ActorTest, EverythingThatTheTablesNameCanBeShown) {
  std::set<std::string> models;
  for (auto* table : {static_cast<TableBase*>(&BaseAttendantConfig), static_cast<TableBase*>(&MonsterConfig)})
    table->load();
  for (const auto& row : BaseAttendantConfig.getRows()) models.insert(BaseAttendantConfig.spine_ani(row.id));
  for (const auto& row : MonsterConfig.getRows()) models.insert(MonsterConfig.spine_ani(row.id));
  for (const auto& row : EffMgrConfig.getRows()) {
    if (row.type == ActorType::spine) models.insert(row.file_name);
    if (row.type == ActorType::particle) {
      EXPECT_TRUE(engine::files().exists(row.file_name)) << row.file_name;
    }
  }
  models.erase("battle/model/2103/skeleton");  // clients fetch it
  for (const std::string& model : models) EXPECT_TRUE(engine::Skeletons::exists(model)) << model;
  const auto figure = engine::skeletons().load("battle/model/2206/skeleton");
  // findBone gives an index, so 0 is a hit as well.
  for (const char* point : {"head", "half_body", "zuiba", "pomeliPos"})
    EXPECT_GE(figure->findBone(point), 0) << point;
  for (const char* move : {"idle", "idle1", "attack", "hurt", "afloat", "fly"})
    EXPECT_TRUE(figure->findAnimation(move)) << move;
}

TEST(ActorLookTest, ChangesColors) {
  DrawnColor drawn({200, 100, 0});
  ActorLook look;
  look.setNode(&drawn.sprite());
  EXPECT_THAT(drawn.seen(), IsAbout(200, 100, 0));
  // Gray 0.5 halves the channels, and bright 0.2 then adds 0.2 * 255 = 51 to each. The blue of
  // strength 0.4 takes the place of that brightness and adds 102 to blue alone.
  look.setGrayNum(0.5F);
  EXPECT_THAT(drawn.seen(), IsAbout(100, 50, 0));
  look.setBright(0.2F);
  EXPECT_THAT(drawn.seen(), IsAbout(151, 101, 51));
  look.setBrightColorShader(BrightColor{0, 0, 1, 0.4F});
  EXPECT_THAT(drawn.seen(), IsAbout(100, 50, 102));
  look.setBrightColorShader({});
  look.setBright(0);
  look.setGrayNum(1);
  // Gray and brightness are back at rest, so the turn of the hue shows by itself: red's 200 moves
  // to green and green's 100 to blue.
  look.changeSpineColor(120);
  EXPECT_THAT(drawn.seen(), IsAbout(0, 200, 100));
  look.clearChangeSpineColor();
  look.setDark(true);
  EXPECT_THAT(drawn.seen(), IsAbout(0, 0, 0));
}

TEST(ActorLookTest, APulseFadesToTheRestingColor) {
  DrawnColor drawn({200, 100, 0});
  ActorLook look;
  look.setNode(&drawn.sprite());
  look.setCurColor(BrightColor{0, 0, 1, 0.2F});
  // Strength 1 drives the channels to their limit of 255. Losing 0.25 per update, the pulse is
  // used up after four of the five calls; the resting blue remains, 0.2 * 255 = 51.
  look.setBrightColor({1, 1, 1, 1}, -0.25F);
  EXPECT_THAT(drawn.seen(), IsAbout(255, 255, 255));
  for (int i = 0; i < 5; ++i) look.updateBright();
  EXPECT_FALSE(look.isBrighting());
  EXPECT_THAT(drawn.seen(), IsAbout(200, 100, 51));
}

}  // namespace
