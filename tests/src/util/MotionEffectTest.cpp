/*
 * Checks the motion model, the dial and the scrolling list by their numbers. A model is a row of
 * segments, each with a duration and the speed at its end; one segment has no duration and is
 * stretched until the whole way fits. The fixture runs an effect frame by frame to its end and
 * collects the states told on the way. Expected times are thus exact only to one frame.
 */
#include <gmock/gmock.h>

#include "engine/core/Value.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ListView.h"
#include "support/TestEngine.h"
#include "types/GlobalEvent.h"
#include "util/effect_utils/Dial.h"
#include "util/effect_utils/ScrollEffect.h"

namespace {

using engine::Value;
using testing::ElementsAre;

TEST(VeloTimeModelTest, TheOpenSegmentMakesUpTheWay) {
  VeloTimeModel model(Dial::Args().vertList);
  // The fixed segments cover 360 + 1530 + 90 = 1980 degrees, which leaves 360 for the open one. At
  // a speed of 720 that takes 0.5 seconds, so the duration is 1 + 0.5 + 4 + 4 = 9.5.
  model.solve(2340);
  EXPECT_DOUBLE_EQ(model.getDuration(), 9.5);
  struct Case {
    double time, step, acceleration;
  };
  for (const auto& [time, step, acceleration] : std::vector<Case>{{0, 0, 720},
                                                                  {0.5, 90, 720},
                                                                  {1.25, 540, 0},
                                                                  {1.5, 720, 0},
                                                                  {5.5, 2250, -168.75},
                                                                  {6, 2271.09375, -11.25},
                                                                  {9.5, 2340, -11.25},
                                                                  {20, 2340, 0}}) {
    // A time on a border belongs to the segment that ends there: at 1.5 the acceleration is still
    // 0, at 5.5 still -168.75. After the end the way stays at 2340.
    EXPECT_DOUBLE_EQ(model.getStep(time), step) << time;
    EXPECT_DOUBLE_EQ(model.getAcceleration(time), acceleration) << time;
  }
}

class MotionEffectTest : public testing::Test, public engine::Object {
 protected:
  MotionEffectTest() {
    engine::events().listen(
        GlobalEvent::ACCELERATION_CHANGE_EVENT,
        {this, [this](const Value& change) { states_.push_back(change["state"].toInt()); }});
  }

  /// Runs it to its end and answers how long that took.
  double run(BaseEffect& effect) {
    effect.run();
    double seconds = 0;
    // The bound of 60 seconds ends the loop if an effect never finishes.
    for (; effect.getState() == EffectState::Running && seconds < 60; seconds += 0.05) engine_.frame(0.05);
    return seconds;
  }

  TestEngine engine_;
  std::vector<std::int64_t> states_;
};

TEST_F(MotionEffectTest, ADialStopsAtItsAngle) {
  // Its fixed segments cover 125 + 272.5 + 22.5 = 420. For a way of 745 the open one takes 325 /
  // 500 = 0.65 seconds, 3.15 in all.
  const std::vector<VeloTimeModel::Vertex> quick{{0.5, 500}, {std::nullopt, 500}, {1.0, 45}, {1.0, 0}};
  struct Case {
    Dial::Args args;
    double seconds, turned;
  };
  // A dial only turns forward, with count whole turns on top: from 300 to 10 is 70 + 6 * 360 =
  // 2230. Equal angles count as one more turn, 360 + 5 * 360 = 2160.
  for (const auto& [args, seconds, turned] : std::vector<Case>{
           {{.from = 0, .to = 900}, 9.5, 2340},
           {{.from = 300, .to = 10, .count = 6}, 9.35, 2230},
           {{.from = 90, .to = 90, .count = 5}, 9.25, 2160},
           {{.from = 350, .to = 1095, .count = 0, .vertList = quick}, 3.15, 745},
           {{.from = 0, .to = 90, .dur = 2}, 2, 0},
       }) {
    const auto wheel = std::make_shared<engine::Node>();
    float last = 0;
    // When the callback runs, the rotation still holds all turns, such as 2340. Afterwards the
    // wheel stands at the plain target, such as 900.
    const auto dial =
        std::make_shared<Dial>(*wheel, args, engine::Callback(this, [&] { last = wheel->getRotation(); }));
    EXPECT_NEAR(run(*dial), seconds, 0.051) << args.to;
    // The case with a fixed dur has 0 here, which leaves its way unchecked.
    if (turned > 0) {
      EXPECT_NEAR(last - args.from, turned, 0.01) << args.to;
    }
    EXPECT_FLOAT_EQ(wheel->getRotation(), static_cast<float>(args.to));
  }
}

TEST_F(MotionEffectTest, AMotionTellsWhenItsAccelerationChanges) {
  const auto wheel = std::make_shared<engine::Node>();
  run(*std::make_shared<Dial>(*wheel, Dial::Args{.to = 900}));
  // The default motion slows down in two segments of different strength, yet -1 is told only once.
  EXPECT_THAT(states_, ElementsAre(0, 1, -1));
}

TEST_F(MotionEffectTest, ADialMayBeReplacedWhenItEnds) {
  const auto wheel = std::make_shared<engine::Node>();
  std::shared_ptr<Dial> dial;
  dial = std::make_shared<Dial>(*wheel, Dial::Args{.to = 90, .dur = 1},
                                engine::Callback(this, [&] { dial.reset(); }));
  dial->run();
  engine_.play(1.1);
  EXPECT_FALSE(dial);
  EXPECT_EQ(wheel->getRotation(), 90);
}

TEST_F(MotionEffectTest, TheChosenItemStopsAtTheMark) {
  constexpr float kWidth = 180;
  constexpr float kMark = kWidth;  // six others roll by first, and the row stops five before their end
  for (int round = 0; round < 5; ++round) {
    const auto list = std::make_shared<engine::ListView>();
    list->setDirection(engine::ScrollDirection::Horizontal);
    list->setContentSize({600, 100});
    for (int i = 0; i < 16; ++i) {
      const auto item = std::make_shared<engine::Widget>();
      item->setContentSize({kWidth, 100});
      list->pushBackCustomItem(item);
    }
    // The list of states belongs to the fixture and would otherwise grow with every round.
    states_.clear();
    const auto winner = list->getItems()[3];
    run(*std::make_shared<ScrollEffect>(*list, ScrollEffect::Args{.count = 10, .to = winner.get()}));
    // Being less than 90 from the mark, the winner is nearer to it than any neighbour, 180 away.
    EXPECT_LT(std::abs(winner->getPositionX() - kMark), kWidth / 2);
    EXPECT_THAT(states_, ElementsAre(0, 1, -1, 2, -1));
  }
}

}  // namespace
