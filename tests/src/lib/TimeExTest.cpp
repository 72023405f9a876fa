/*
 * Checks the game's clock and the texts it makes of stamps and durations. The clock runs on from
 * the last stamp it was given, so the tests set a stamp and move the test engine's time. Dates
 * depend on the zone of the process, which the fixture sets before each test and takes back
 * afterwards.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "lib/TimeEx.h"
#include "support/TestEngine.h"

namespace {

/// On a device in UTC+8.
class TimeExTest : public testing::Test {
 protected:
  // In this notation the sign is reversed: -8 means eight hours ahead of UTC.
  void SetUp() override { setZone("CST-8"); }
  void TearDown() override {
    unsetenv("TZ");
    tzset();
  }

  static void setZone(const char* zone) {
    setenv("TZ", zone, 1);
    // The C library takes over a changed TZ for certain only after this call.
    tzset();
  }

  TestEngine engine;
  TimeEx clock;
};

TEST_F(TimeExTest, GoesOnFromTheLastStampWhateverTheDevicesClockSays) {
  clock.setCurTimeStamp(1'700'000'000.25);
  engine.clock().advance(10);
  // Sets the device's clock far back after ten seconds have passed. Only those ten seconds may
  // count.
  engine.clock().setNow(5);
  clock.update(0);
  EXPECT_DOUBLE_EQ(clock.getCurTimeStamp(), 1'700'000'010.25);
  EXPECT_DOUBLE_EQ(clock.getLastTimeStamp(), 1'700'000'000.25);
}

TEST_F(TimeExTest, BeginsTheGameDayInItsOwnZone) {
  setZone("UTC");
  clock.setCurTimeStamp(1'700'000'000);
  // The stamp is 22:13:20 in UTC but 06:13:20 in the game's zone, which makes 6 * 3600 + 13 * 60 +
  // 20 = 22'400 seconds, although the device is set to UTC.
  EXPECT_EQ(clock.getTodaySecond(), 22'400);
  EXPECT_EQ(clock.getZeroTime(), 1'699'977'600);
  EXPECT_EQ(clock.getCurTime(), "06:13:20");
}

TEST_F(TimeExTest, WritesDurations) {
  // Rounding differs between the functions: getDayFormat turns 59.2 into a full minute, while
  // countDownString cuts 3725.9 down to 62:05. Negative time becomes zero, and Get24FormatStr goes
  // on past 24 hours.
  const std::pair<std::string, std::string> cases[] = {
      {TimeEx::getDayFormat(90'061), "1天01:01:01"},
      {TimeEx::getDayFormat(59.2), "00:01:00"},
      {TimeEx::GetDayFormatStr(65), "0day:00:01:05"},
      {TimeEx::getChTime(3600), "1时00分"},
      {TimeEx::getChTime(3599.5), "1时00分"},
      {TimeEx::getChTime(309), "5分09秒"},
      {TimeEx::getChTime(3725, true), "1时02分05秒"},
      {TimeEx::getDescTime(3605), "1小时5秒"},
      {TimeEx::getDescTime(0), ""},
      {TimeEx::Get24FormatStr(-3), "00:00:00"},
      {TimeEx::Get24FormatStr(360'000), "100:00:00"},
      {TimeEx::Get24FormatStr(3661, "%02d时%02d分"), "01时01分"},
      {TimeEx::timeFormatStr(3661), "01:01"},
      {TimeEx::timeFormatStr(59), "00:59"},
      {TimeEx::getFitFomatStr(3599.5), "01:00:00"},
      {TimeEx::getFitFomatStr(3599), "59:59"},
      {TimeEx::GetHoursFormatStr(360'061), "01:01"},
      {TimeEx::GetHoursMinuteFormatStr(360'061), "100:01"},
      {TimeEx::GetHoursNum(754.9), "1234"},
      {TimeEx::countDownString(90'000, TimeEx::CountDown::MinutesSeconds, true), "1天"},
      {TimeEx::countDownString(3725.9), "62:05"},
      {TimeEx::countDownString(3725, TimeEx::CountDown::HoursMinutesSeconds), "01:02:05"},
      {TimeEx::countDownString(3725, TimeEx::CountDown::HoursMinutes), "01:02"},
  };
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
  // A part of an hour counts as a whole one, while exactly 86'400 seconds remain one day.
  EXPECT_EQ(TimeEx::transferSecondToHour(3600.5), 2);
  EXPECT_EQ(TimeEx::transferSecondToDay(86'400), 1);
}

TEST_F(TimeExTest, WritesDatesInTheDevicesZone) {
  const double stamp = TimeEx::dateToTimestamp("2024/05/06 09:30:07");
  EXPECT_EQ(stamp, 1'714'959'007);
  // Missing seconds count as zero, so 60 seconds later it is midnight and the next day.
  const double lastMinute = TimeEx::dateToTimestamp("2024/05/06 23:59");
  clock.setCurTimeStamp(stamp);
  // The countdown aims at 23:59:59 and not at midnight: from 09:30:07 that leaves 14:29:52.
  const std::pair<std::string, std::string> cases[] = {
      {TimeEx::getDate(stamp), "2024/05/06"},
      {TimeEx::getDateForKey(stamp), "2024-5-6"},
      {clock.getYearMonthDay(), "2024年5月6日"},
      {TimeEx::FormatTime1(stamp), "2024/05/06 09:30"},
      {TimeEx::FormatTime1(stamp, false, true), "05/06 09:30"},
      {TimeEx::FormatTime1(lastMinute, false), "2024/05/06"},
      {TimeEx::getHHMM(stamp), "09:30"},
      {TimeEx::timestampToDate(stamp), "5月6日9点"},
      {clock.getTodayCountDownFormat(), "14:29:52"},
      {clock.getDateDesc(stamp - 86'400), "昨天"},
      {clock.getDateDesc(stamp - 30 * 86'400), "2024年4月6日"},
  };
  for (const auto& [written, expected] : cases) EXPECT_EQ(written, expected);
  // The day is a Monday, so the week is counted from Sunday as 1.
  EXPECT_EQ(clock.getYTD().weekday, 2);
  EXPECT_TRUE(clock.isSameDay(lastMinute));
  EXPECT_FALSE(clock.isSameDay(lastMinute + 60));
  EXPECT_EQ(TimeEx::getDayIndexInYear(2024, 12, 31), 366);
  EXPECT_EQ(TimeEx::dateToTimestamp("soon"), 0);
}

}  // namespace
