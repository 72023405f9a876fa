#include "rules/MonthlySign.h"
#include "support/PlayTest.h"

namespace {

constexpr double kDay = 86400;
constexpr double kZone = 8 * 3600;
/// 0 h in UTC+8, by the days since 1970.
constexpr double at(int day) { return day * kDay - kZone; }

using MonthlySignTest = PlayTest;

TEST_F(MonthlySignTest, TheListFollowsTheServersAgeAndTheCalendar) {
  const double december = at(20423);  // 1 December 2025
  const auto awards = [december](double now) { return monthly_sign::awardsOf(december, now); };
  EXPECT_EQ(awards(december).size(), 31U);
  EXPECT_EQ(awards(december + 31 * kDay - 1), awards(december));
  const auto second = awards(december + 31 * kDay);
  EXPECT_NE(second, awards(december));
  EXPECT_EQ(awards(december + 62 * kDay).size(), 28U);
  // Beyond the last list that one goes on.
  EXPECT_EQ(awards(december + 365 * kDay).front(), awards(december + 62 * kDay).front());
}

}  // namespace
