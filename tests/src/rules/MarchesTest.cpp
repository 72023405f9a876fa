/*
 * Checks the time a march takes, how far it has come at a given moment and what has been gathered
 * at a mine by then. Small tables set the speeds, and each expected number follows from them and
 * from the seconds since kStart. The results stay within bounds for times outside the march, ways
 * of no length, unknown mines and absurd speeds.
 */
#include <gtest/gtest.h>

#include "config/SystemParamConfig.h"
#include "config/WorldMineConfig.h"
#include "rules/Marches.h"
#include "support/TestEngine.h"
#include "types/SlgType.h"

namespace {

constexpr int kUsual = 1;
constexpr int kPrecious = 2;
constexpr double kStart = 1'000'000;

/// Half a tile a second, and a precious mine that yields 6 in its first minute and 60 from the tenth on.
class MarchesTest : public testing::Test {
 protected:
  MarchesTest() {
    SystemParamConfig.load("key,value\nint,any\n107,5000\n108,10\n133,10\n");
    WorldMineConfig.load("id,mine_type,base_speed\nint,int,any\n1,0,\"{1,1,3600}\"\n2,1,\"{1,1,360}\"\n");
  }

  TestEngine engine_;
};

TEST_F(MarchesTest, TakeTimeByTheLongerWay) {
  const int home = convetGridToKey(100, 100);
  // The longer of the two distances counts: 30 tiles against 5, at half a tile a second, take 60
  // seconds.
  EXPECT_EQ(calcMarchTime(home, convetGridToKey(130, 95), 1), 60);
  EXPECT_EQ(calcMarchTime(home, convetGridToKey(130, 95), 0.75), 45);
  // One tile would take 2 seconds, but a march lasts at least 10.
  EXPECT_EQ(calcMarchTime(home, convetGridToKey(101, 100), 1), 10) << "never less";
}

TEST_F(MarchesTest, ShowWhatIsLeftAndWhatHasPassed) {
  const struct {
    const char* what;
    double end;
    double now;
    TimeProgress expected;
  } kCases[] = {
      {"on the way", kStart + 20, kStart + 9.6, {11, 10, 50}},
      {"the last second", kStart + 20, kStart + 19.5, {1, 20, 100}},
      {"long over", kStart + 20, kStart + 90, {1, 20, 100}},
      {"no way at all", kStart, kStart, {1, 0, 100}},
      {"no way at all, yet to come", kStart, kStart - 10, {11, 0, 100}},
      {"not begun", kStart + 20, kStart - 10, {31, 0, 0}},
  };
  for (const auto& each : kCases) {
    SCOPED_TRACE(each.what);
    const TimeProgress progress = calcMarchProgress(kStart, each.end, each.now);
    EXPECT_EQ(progress.nTime, each.expected.nTime);
    EXPECT_EQ(progress.nPassTime, each.expected.nPassTime);
    EXPECT_EQ(progress.fPassPerCent, each.expected.fPassPerCent);
  }
  // The share isn't rounded to seconds, and a way of no length counts as done even before its
  // start.
  EXPECT_EQ(calcMarchShare(kStart, kStart + 20, kStart + 5), 0.25);
  EXPECT_EQ(calcMarchShare(kStart, kStart, kStart - 5), 1);
}

TEST_F(MarchesTest, GatherMoreWithTime) {
  const Gathering usual{kStart, kStart + 1000, 3600, 100, kUsual};
  // 1,000 seconds at 3,600 an hour, on top of the 100 already there.
  EXPECT_EQ(usual.getTotal(), 1100);
  EXPECT_EQ(usual.getAmount(kStart + 250.7), 350);
  EXPECT_EQ(usual.getAmount(kStart + 1000), 1100);

  const Gathering precious{kStart, kStart + 3600, 3600, 0, kPrecious};
  // Each minute yields 6 more than the one before: 90 seconds give 6 + 12 / 2 = 12, ten minutes 6
  // × 55 = 330. From then on it is 1 a second, cut to whole numbers.
  const std::pair<double, int> kRamp[] = {{30, 3},      {90, 12},   {600, 330},
                                          {659.9, 389}, {660, 390}, {720, 450}};
  for (const auto& [seconds, amount] : kRamp) EXPECT_EQ(precious.getAmount(kStart + seconds), amount);
  // The average speed by the hour: 330 in ten minutes.
  EXPECT_DOUBLE_EQ(calcPreciousSpeed(kPrecious, 600), 330 * 6);

  const Gathering nowhere{kStart, kStart + 1000, 3600, 100, 99};
  // Without a row for the mine even the 100 from before don't count.
  EXPECT_EQ(nowhere.getAmount(kStart + 10), 0);

  const Gathering absurd{kStart, kStart + 1000, 1e300, 0, kUsual};
  EXPECT_EQ(absurd.getTotal(), std::int64_t{1'000'000'000'000'000});
  // The limit holds for the amount on the way as well as for the total.
  EXPECT_EQ(absurd.getAmount(kStart + 500), absurd.getTotal());
}

}  // namespace
