/*
 * Checks when a Delayer calls its two handlers, by noting each call in a list while the test
 * engine steps through frames.
 */
#include <gmock/gmock.h>

#include "support/TestEngine.h"
#include "util/Delayer.h"

namespace {

using testing::ElementsAre;

class DelayerTest : public testing::Test {
 protected:
  engine::Callback note(const std::string& name) {
    return {&owner, [this, name] { calls.push_back(name); }};
  }

  TestEngine engine;
  engine::Object owner;
  std::vector<std::string> calls;
};

TEST_F(DelayerTest, CallsInTheSecondFrameAtTheEarliest) {
  // This Delayer is a temporary that is gone after the statement, yet its calls must still come.
  Delayer(0, note("func"), {&owner, [this](double) { calls.push_back("update"); }});
  engine.frame();
  EXPECT_THAT(calls, ElementsAre("update"));
  engine.play(1);
  EXPECT_THAT(calls, ElementsAre("update", "update", "func"));
}

TEST_F(DelayerTest, CanBeCancelledFromInside) {
  std::unique_ptr<Delayer> delayer;
  // The update handler destroys its own Delayer once the clock has passed 0.15, so func must stay
  // uncalled.
  delayer = std::make_unique<Delayer>(0.1, note("func"), engine::Handler<void(double)>(&owner, [&](double) {
                                        if (engine.clock().steady() > 0.15) delayer->destroy();
                                      }));
  engine.frame(0.1);
  engine.frame(0.1);
  engine.frame(0.1);
  EXPECT_THAT(calls, ElementsAre());
}

}  // namespace
