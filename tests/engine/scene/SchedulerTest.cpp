/*
 * Checks when the scheduler runs its calls: their order, the frame they fall in, and what stops or
 * slows them. The fixture's callbacks write names into calls, and each test asks for calls, moves
 * time on with engine.frame or engine.play, and compares the list. Nothing is expected to run
 * until time is moved on.
 */
#include <gmock/gmock.h>

#include "engine/scene/Action.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Scheduler.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class SchedulerTest : public testing::Test {
 protected:
  TestEngine engine;
  Object owner;
  std::vector<std::string> calls;

  // Binds the callback to owner, which lives as long as the fixture, so these calls don't lapse by
  // themselves.
  Callback note(const std::string& name) {
    return {&owner, [this, name] { calls.push_back(name); }};
  }
};

TEST_F(SchedulerTest, RunsDelayedCallsByDueTimeThenInTheOrderOfAsking) {
  // Asked for first but due last, so running in the order of asking alone would fail; the two
  // calls at 0.02 settle the tie.
  scheduler().after(0.05, note("late"));
  scheduler().after(0.02, note("first"));
  scheduler().after(0.02, note("second"));
  engine.frame(0.1);
  EXPECT_THAT(calls, ElementsAre("first", "second", "late"));
}

TEST_F(SchedulerTest, NeverRunsADelayedCallInTheFrameThatAsks) {
  scheduler().after(0, {&owner, [this] {
                          calls.push_back("outer");
                          scheduler().after(0, note("inner"));
                        }});
  engine.frame();
  EXPECT_THAT(calls, ElementsAre("outer"));
  engine.frame();
  EXPECT_THAT(calls, ElementsAre("outer", "inner"));
}

TEST_F(SchedulerTest, NeverRunsWhatAnotherPartOfTheSameFrameAsksFor) {
  const auto scene = std::make_shared<Scene>();
  director().replaceScene(scene);
  const auto ask = [&](const std::string& by) {
    return Callback(&owner, [this, by, scene] {
      calls.push_back(by);
      scheduler().after(0, note(by + ": game"));
      realTimeScheduler().after(0, note(by + ": network"));
      scene->runAction(action::call(note(by + ": action")));
    });
  };
  scene->runAction(action::call(ask("action")));
  scheduler().after(0, ask("game"));
  realTimeScheduler().after(0, ask("network"));
  engine.frame();
  EXPECT_THAT(calls, UnorderedElementsAre("action", "game", "network"));
  engine.frame();
  // Three calls ran in the first frame and each asked for three more, so the second frame adds 9
  // to the 3.
  EXPECT_EQ(calls.size(), 12U);
}

TEST_F(SchedulerTest, TellsRepeatedCallsHowMuchTimeHasPassed) {
  double sum = 0;
  int count = 0;
  scheduler().every(1, {&owner, [&](double passed) {
                          sum += passed;
                          ++count;
                        }});
  // 33 frames of 0.3 make 9.9 seconds, which hold 9 whole intervals. If each interval began anew
  // at the late call, calls would come 1.2 seconds apart and only 8 would fit.
  for (int i = 0; i < 33; ++i) engine.frame(0.3);
  EXPECT_EQ(count, 9);
  EXPECT_NEAR(sum, 9, 0.3);
}

TEST_F(SchedulerTest, GoesOnAfterACallThatThrows) {
  scheduler().after(0, {&owner, [] { throw std::runtime_error("broken"); }});
  scheduler().after(0, note("next"));
  engine.frame();
  EXPECT_THAT(calls, ElementsAre("next"));
  EXPECT_TRUE(engine.hasLogged("broken"));
}

TEST_F(SchedulerTest, ForgetsCallsWhoseObjectDied) {
  auto object = std::make_unique<Object>();
  const Timer timer = scheduler().every(0, {object.get(), [this](double) { calls.push_back("call"); }});
  engine.frame();
  object.reset();
  // The timer ends with its object at once, before another frame. The lambda itself uses only the
  // test, so the bound object alone decides.
  EXPECT_FALSE(timer.isRunning());
  engine.frame();
  EXPECT_THAT(calls, ElementsAre("call"));
}

TEST_F(SchedulerTest, TimersOfANodeRestWhileAnotherSceneCoversIt) {
  const auto scene = std::make_shared<Scene>();
  director().replaceScene(scene);
  scene->doSthDelay(note("due"), 0.5);
  engine.play(0.3);
  director().pushScene(std::make_shared<Scene>());
  engine.play(10);
  EXPECT_TRUE(calls.empty());
  director().popScene();
  // The 10 covered seconds don't count: the timer stands at 0.3 + 0.1 = 0.4 here and passes 0.5
  // only with the next 0.2.
  engine.play(0.1);
  EXPECT_TRUE(calls.empty());
  engine.play(0.2);
  EXPECT_THAT(calls, ElementsAre("due"));
}

TEST_F(SchedulerTest, TheTimeScaleLeavesTheNetworksTimersAlone) {
  director().setTimeScale(0.5);
  scheduler().after(1, note("game"));
  realTimeScheduler().after(1, note("network"));
  // At half speed the game's clock shows 0.55 after 1.1 seconds, and 1.05 after 2.1.
  engine.play(1.1);
  EXPECT_THAT(calls, ElementsAre("network"));
  engine.play(1);
  EXPECT_THAT(calls, ElementsAre("network", "game"));
}

}  // namespace
}  // namespace engine
