/*
 * Checks the life of an effect, alone and in groups, using effects that do nothing but last. Each
 * one notes its name when it ends, so the list of calls shows which effects ended and in which
 * order. The engine's frames supply the time.
 */
#include <gmock/gmock.h>

#include "engine/scene/EventDispatcher.h"
#include "support/TestEngine.h"
#include "types/GlobalEvent.h"
#include "util/effect_utils/ParallelEffect.h"
#include "util/effect_utils/SequenceEffect.h"

namespace {

using testing::ElementsAre;

/// Lasts for its duration.
class Wait : public BaseEffect {
 public:
  using BaseEffect::BaseEffect;

 private:
  // The base class alone asks for no updates here; scheduling them lets the duration run down
  // frame by frame.
  void execute_() override {
    BaseEffect::execute_();
    scheduleUpdate();
  }
};

class EffectTest : public testing::Test {
 protected:
  engine::Callback note(const std::string& name) {
    return {&owner, [this, name] { calls.push_back(name); }};
  }
  EffectPtr wait(double seconds, const std::string& name) {
    return std::make_shared<Wait>(seconds, note(name));
  }

  TestEngine engine;
  engine::Object owner;
  std::vector<std::string> calls;
};

TEST_F(EffectTest, EndsAfterItsDurationAndRunsAgain) {
  const auto effect = wait(0.3, "first");
  effect->addCallback(note("second"));
  // The delay of 0.5 is over at the second frame, and the duration of 0.3 runs out between 0.2 and
  // 0.4 after that. The second round shows that the callbacks survive a run.
  for (int i = 0; i < 2; ++i) {
    calls.clear();
    effect->run(0.5);
    engine.frame(0.4);
    EXPECT_EQ(effect->getState(), EffectState::Idle);
    engine.frame(0.1);
    EXPECT_EQ(effect->getState(), EffectState::Running);
    engine.frame(0.2);
    EXPECT_THAT(calls, ElementsAre());
    engine.frame(0.2);
    EXPECT_THAT(calls, ElementsAre("first", "second"));
  }
}

TEST_F(EffectTest, AChangeOfTheSceneCancelsADelayedStart) {
  const auto effect = wait(0.1, "end");
  effect->run(0.5);
  // Comes while the effect still waits for its delay, so it must never start.
  engine::events().dispatch(GlobalEvent::CHANGE_SCENE_EVENT);
  engine.play(1);
  EXPECT_THAT(calls, ElementsAre());
}

TEST_F(EffectTest, ASequenceRunsOneAfterAnother) {
  const auto sequence = std::make_shared<SequenceEffect>(std::vector{wait(0.1, "a"), wait(0.1, "c")});
  // Positions count from 0, so b goes between a and c.
  sequence->insertEffect(wait(0.1, "b"), 1);
  sequence->addCallback(note("end"));
  for (int i = 0; i < 2; ++i) {
    calls.clear();
    sequence->run();
    engine.frame(0.1);
    EXPECT_THAT(calls, ElementsAre("a"));
    // A second passes here, ten times what b needs, yet b must not end before resume.
    sequence->pause();
    engine.play(1);
    EXPECT_THAT(calls, ElementsAre("a"));
    sequence->resume();
    engine.play(1);
    EXPECT_THAT(calls, ElementsAre("a", "b", "c", "end"));
  }
}

TEST_F(EffectTest, AGroupStopsAllItsEffects) {
  const auto group = std::make_shared<ParallelEffect>(std::vector{wait(0.1, "a"), wait(0.5, "b")});
  group->run();
  engine.frame(0.2);
  // By now a has ended at 0.1, while b would have needed until 0.5 and so must stay silent.
  group->destroy();
  engine.play(1);
  EXPECT_THAT(calls, ElementsAre("a"));
}

}  // namespace
