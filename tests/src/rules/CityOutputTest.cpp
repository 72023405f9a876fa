/*
 * Checks how a castle's prosperity returns with time and how that bears on what a building has
 * stored. Prosperity works out its value from what was lost and when, and calcCityOutput uses it
 * to halve the yield for as long as the castle is in ruins. All times are seconds.
 */
#include <gtest/gtest.h>

#include "config/SlgBuildLvConfig.h"
#include "config/SystemParamConfig.h"
#include "rules/CityOutput.h"
#include "support/TestEngine.h"

namespace {

constexpr int kSpring = 401;
constexpr double kHour = 3600;

/// A spring of 3,600 an hour that stores 9,000, and a castle that lies in ruins at half its prosperity.
class CityOutputTest : public testing::Test {
 protected:
  CityOutputTest() {
    SlgBuildLvConfig.load("id,limit_param\nint,triples plain\n401,\"{{3,1,3600},{4,1,9000}}\"\n");
    SystemParamConfig.load("key,value\nint,any\n119,50\n");
  }

  TestEngine engine_;
};

TEST_F(CityOutputTest, ProsperityComesBackByTheMinute) {
  const Prosperity castle{.total = 1000, .lost = 100, .since = 5000};
  EXPECT_EQ(castle.getCurrent(5000), 900);
  // 150 seconds are two full minutes, and each gives back 1: 900 + 2.
  EXPECT_EQ(castle.getCurrent(5150), 902);
  EXPECT_EQ(castle.getCurrent(castle.getFullTime()), 1000);
  EXPECT_FALSE(castle.isRuins(5000));
  EXPECT_FALSE(Prosperity().isRuins(0)) << "before the server has told of it";

  const Prosperity ruins{.total = 1000, .lost = 500, .since = 5000};
  // After 59 seconds it is still at 500 of 1,000, and exactly half counts as ruins. The first full
  // minute makes it 501.
  EXPECT_TRUE(ruins.isRuins(5059)) << "half of it isn't enough";
  EXPECT_FALSE(ruins.isRuins(5060));
}

TEST_F(CityOutputTest, RuinsYieldHalf) {
  constexpr double kStart = 100'000;
  const Prosperity whole{.total = 1000};
  // It starts at 441 and is at 501 after 60 minutes, so the ruins last exactly an hour. Two hours
  // then bring 1,800 + 3,600 = 5,400.
  const Prosperity forAnHour{.total = 1000, .lost = 559, .since = kStart};
  const struct {
    const char* what;
    CityStore store;
    double factor;
    Prosperity castle;
    double hours;
    std::int64_t stored;
  } kCases[] = {
      {"on top of what was there", {10, kStart}, 1, whole, 0.5, 1810},
      {"with what technologies add", {0, kStart}, 1.5, whole, 1, 5400},
      {"in ruins", {0, kStart}, 1, forAnHour, 0.5, 900},
      {"that end on the way", {0, kStart}, 1, forAnHour, 2, 5400},
      {"no more than it can store", {0, kStart}, 1, whole, 12, 9000},
      {"nothing while nothing is added", {500, 0}, 1, whole, 12, 0},
      {"nothing before its time", {500, kStart}, 1, whole, -1, 500},
  };
  for (const auto& each : kCases) {
    const double now = kStart + each.hours * kHour;
    const CityOutput output = calcCityOutput(kSpring, each.store, each.factor, each.castle, now);
    EXPECT_EQ(output.stored, each.stored) << each.what;
    // The most it can store stays the same, whatever the factor, the ruins or the time.
    EXPECT_EQ(output.most, 9000) << each.what;
  }
}

}  // namespace
