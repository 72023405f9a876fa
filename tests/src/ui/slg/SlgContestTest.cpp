/*
 * Checks the rules of the contest for the caves: which are open, when they yield, what a conqueror
 * gets and on which days they are fought for. The state comes from pushed messages, through push()
 * and setMine(), and is read from the world; the questions of time are static and depend on the
 * clock that a test sets.
 */
#include "config/WorldFairyLandLevyConfig.h"
#include "support/PlayTest.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgContest.h"

namespace {

using engine::Value;

constexpr double kHour = 3600;

class SlgContestTest : public PlayTest {
 protected:
  SlgContestTest() { play(2); }  // until all that the login asks for is answered

  void push(int command, const Value& record) {
    server_.player().push(command, record);
    play();
  }
  // The place is that of the player among the conquerors of the cave; 0 means that he isn't one of
  // them.
  void setMine(int cave, int place, int levies) {
    push(31350, Value::record({{"fairy_land_player",
                                Value::list({Value::record(
                                    {{"id", cave}, {"last_conqueror_id", place}, {"levy_num", levies}})})}}));
  }

  SlgBaseCom& world_ = *Game->slgCom;
};

TEST_F(SlgContestTest, ACaveIsOpenOnlyInItsRound) {
  // Cave 2 alone is in the list, so cave 1 stays closed although the round is open.
  push(31300, Value::record(
                  {{"round", 5}, {"fl_state", +SLG_CAVE_OPEN_STATE::Open}, {"open_list", Value::list({2})}}));
  EXPECT_EQ(world_.getCaveTurn(), 5);
  EXPECT_TRUE(world_.checkCaveInTimeOpen(2));
  EXPECT_EQ(world_.getCaveOpenState(1), SLG_CAVE_OPEN_STATE::NotOpen);
}

TEST_F(SlgContestTest, CavesYieldThreeTimesADay) {
  const struct {
    double hour;
    bool isContested;
    // Seconds until the next yield, at 10, 16 or 22 h. At 10 h sharp that yield is over and 16 h
    // is next, 6 hours away. After 22 h, and on contested days from the start, the next is a
    // minute past midnight: 2 or 15 hours and 60 seconds.
    double left;
  } cases[] = {{9, false, kHour},
               {10, false, 6 * kHour},
               {21, false, 1 * kHour},
               {22, false, 2 * kHour + 60},
               {9, true, 15 * kHour + 60}};
  for (const auto& [hour, isContested, left] : cases) {
    TimeUtil->setCurTimeStamp(TimeUtil->getZeroTime() + hour * kHour);
    EXPECT_NEAR(SlgContest::getCaveNextOutputTime(isContested), left, 1) << hour;
  }
}

TEST_F(SlgContestTest, ThePlaceOfAConquerorDecidesWhatHeGets) {
  const auto award = [](int row) { return WorldFairyLandLevyConfig.award(row); };
  // This has to come before setMine(), which gives him a part in the cave.
  EXPECT_EQ(world_.getCaveOutput(1, 1), award(1011)) << "has no part in it";
  setMine(1, 5, 2);
  EXPECT_EQ(world_.getCaveOutput(1, 1), award(4011)) << "fourth and fifth";
  setMine(1, 99, 2);
  EXPECT_EQ(world_.getCaveOutput(1, 1), award(7011)) << "behind the places";
  EXPECT_TRUE(world_.getCaveOutput(1, 77).empty());
}

TEST_F(SlgContestTest, OnlyConquerorsCollect) {
  setMine(1, 3, 2);
  setMine(2, 0, 4);
  // Cave 2 has four levies but no place for him, so it adds nothing, and the sum below is the 2 of
  // cave 1.
  EXPECT_EQ(world_.getCaveLevyRedNum(2), 0);
  EXPECT_EQ(world_.getCaveRedNum(), 2);
  world_.clear();
  EXPECT_EQ(world_.getCaveRedNum(), 0);
}

/// By the game day, whatever day it is for the device: 2024-05-01 is a Wednesday.
TEST_F(SlgContestTest, WednesdaysAndSaturdaysAreContestDays) {
  constexpr double kWednesday = 1714492800;  // 0 h in UTC+8
  const bool expected[] = {true, false, false, true, false, false, false};
  for (int day = 0; day < 7; ++day) {
    // Both ends of the day are tried: at 0.1 h in UTC+8 it is still the day before in UTC, so a
    // reckoning in UTC would fail here.
    for (const double hour : {0.1, 23.9}) {
      TimeUtil->setCurTimeStamp(kWednesday + (day * 24 + hour) * kHour);
      EXPECT_EQ(SlgContest::checkInCaveOpenDay(), expected[day]) << day << " at " << hour;
    }
  }
}

}  // namespace
