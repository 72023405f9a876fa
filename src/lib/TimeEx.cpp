/*
 * Keeps a running estimate of the server's time and writes durations and dates as text. Every
 * `update` works the time out anew from the last stamp given and the steady clock's advance since,
 * so no error adds up from frame to frame; `getZeroTime` and the members that default to the
 * current time see it as of the last `update`. Durations are rounded up, except that the
 * count-downs and `GetHoursNum` cut them to whole seconds. Stamps become dates through
 * `localTime`, in the device's time zone.
 */
#include "lib/TimeEx.h"

#include <fmt/chrono.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"

TimeEx* TimeUtil = nullptr;

namespace {

constexpr int kMinute = 60;
constexpr int kHour = 60 * kMinute;
constexpr int kDay = 24 * kHour;
constexpr int kZone = 8 * kHour;  // of the game day

// Stamp 1700000000 is 22:13:20 UTC, second 80000 of its day; 28800 more, less a full day, make
// 22400, which is 06:13:20. The sum needs 64 bits because stamps outgrow an int in 2038.
int daySecond(double stamp) { return static_cast<int>((static_cast<std::int64_t>(stamp) + kZone) % kDay); }

// 59.2 becomes 60, so a time that still runs doesn't show as 0. Negative durations are raised to 0
// first.
std::int64_t roundedUp(double seconds) {
  return static_cast<std::int64_t>(std::ceil(std::max(seconds, 0.0)));
}

/// What all durations are written from. The hours go beyond 24.
struct Duration {
  explicit Duration(std::int64_t total)
      : hours(total / kHour), minutes(total / kMinute % 60), seconds(total % kMinute) {}
  std::int64_t hours;
  std::int64_t minutes;
  std::int64_t seconds;
};

std::tm localTime(double stamp) {
  // A plain cast would cut towards zero: -0.5 has to become -1, the last second before the epoch,
  // not 0.
  const auto whole = static_cast<std::time_t>(std::floor(stamp));
  std::tm time{};
  localtime_r(&whole, &time);
  return time;
}

}  // namespace

// --- clock ---

TimeEx::TimeEx() { setCurTimeStamp(std::floor(engine::deviceClock().now())); }

void TimeEx::setCurTimeStamp(double stamp) {
  lastStamp_ = stamp;
  // The stamp and the steady reading form a pair and must be taken together. `update` then fills
  // the derived fields at once, so that the getters don't show the old time until the next frame.
  preOSTime_ = engine::deviceClock().steady();
  update(0);
}

void TimeEx::update(double) {
  stamp_ = lastStamp_ + (engine::deviceClock().steady() - preOSTime_);
  todaySec_ = daySecond(stamp_);
}

// `todaySec_` is whole, so the fraction has to go too: 1700000000.7 gives 1700000000 - 22400 =
// 1699977600.
double TimeEx::getZeroTime() const { return std::floor(stamp_) - todaySec_; }

// --- durations ---

std::string TimeEx::getDayFormat(double seconds) {
  const Duration t(roundedUp(seconds));
  const std::string days = t.hours < 24 ? "" : fmt::format("{}天", t.hours / 24);
  return days + fmt::format("{:02}:{:02}:{:02}", t.hours % 24, t.minutes, t.seconds);
}

// Unlike `getDayFormat` it writes the days even when there are none: 0day:01:01:01 for 3661.
std::string TimeEx::GetDayFormatStr(double seconds) {
  const Duration t(roundedUp(seconds));
  return fmt::format("{}day:{:02}:{:02}:{:02}", t.hours / 24, t.hours % 24, t.minutes, t.seconds);
}

std::string TimeEx::getChTime(double seconds, bool withSeconds) {
  const Duration t(roundedUp(seconds));
  if (t.hours == 0) return fmt::format("{}分{:02}秒", t.minutes, t.seconds);
  return fmt::format("{}时{:02}分", t.hours, t.minutes) +
         (withSeconds ? fmt::format("{:02}秒", t.seconds) : "");
}

std::string TimeEx::getDescTime(double seconds) {
  const Duration t(roundedUp(seconds));
  std::string text;
  if (t.hours > 0) text += fmt::format("{}小时", t.hours);
  if (t.minutes > 0) text += fmt::format("{}分钟", t.minutes);
  if (t.seconds > 0) text += fmt::format("{}秒", t.seconds);
  return text;
}

std::string TimeEx::Get24FormatStr(double seconds, std::string_view format) {
  const Duration t(roundedUp(seconds));
  return engine::formatText(format, t.hours, t.minutes, t.seconds);
}

// The rounded value picks the form: 3599.5 counts as 3600 and shows 01:00, where comparing the raw
// number would lead to minutes and seconds, 00:00.
std::string TimeEx::timeFormatStr(double seconds) {
  return roundedUp(seconds) < kHour ? GetHoursFormatStr(seconds) : GetHoursMinuteFormatStr(seconds);
}

std::string TimeEx::getFitFomatStr(double seconds) {
  return roundedUp(seconds) < kHour ? GetHoursFormatStr(seconds) : Get24FormatStr(seconds);
}

std::string TimeEx::GetHoursFormatStr(double seconds) {
  const Duration t(roundedUp(seconds));
  return fmt::format("{:02}:{:02}", t.minutes, t.seconds);
}

std::string TimeEx::GetHoursMinuteFormatStr(double seconds) {
  const Duration t(roundedUp(seconds));
  return fmt::format("{:02}:{:02}", t.hours, t.minutes);
}

std::string TimeEx::GetHoursNum(double seconds) {
  const auto whole = static_cast<std::int64_t>(std::max(seconds, 0.0));
  return fmt::format("{:02}{:02}", whole / kMinute, whole % kMinute);
}

// Rounds up: 3600 seconds are 1 hour, 3601 are 2, and 0 stays 0.
std::int64_t TimeEx::transferSecondToHour(double seconds) { return (roundedUp(seconds) + kHour - 1) / kHour; }

std::int64_t TimeEx::transferSecondToDay(double seconds) { return (roundedUp(seconds) + kDay - 1) / kDay; }

std::string TimeEx::countDownString(double seconds, CountDown form, bool days) {
  const auto whole = static_cast<std::int64_t>(std::max(seconds, 0.0));
  const Duration t(whole);
  // The rest of the day is dropped: 50 hours show as 2天.
  if (days && t.hours > 23) return fmt::format("{}天", t.hours / 24);
  switch (form) {
    case CountDown::HoursMinutes:
      return fmt::format("{:02}:{:02}", t.hours, t.minutes);
    case CountDown::HoursMinutesSeconds:
      return fmt::format("{:02}:{:02}:{:02}", t.hours, t.minutes, t.seconds);
    default:
      // Minutes come from the whole duration here and run beyond 59: 3700 seconds show as 61:40.
      return fmt::format("{:02}:{:02}", whole / kMinute, t.seconds);
  }
}

// --- dates and clock times ---

TimeEx::Date TimeEx::getYTD(std::optional<double> stamp) const {
  const std::tm time = localTime(stamp.value_or(stamp_));
  return {time.tm_year + 1900, time.tm_mon + 1, time.tm_mday, time.tm_wday + 1};
}

int TimeEx::getMonth(double stamp) { return localTime(stamp).tm_mon + 1; }

bool TimeEx::isSameDay(double stamp, std::optional<double> other) const {
  const std::tm a = localTime(stamp);
  const std::tm b = localTime(other.value_or(stamp_));
  return a.tm_year == b.tm_year && a.tm_yday == b.tm_yday;
}

int TimeEx::getDayIndexInYear(int year, int month, int day) {
  using std::chrono::sys_days;
  const std::chrono::year start(year);
  // The calendar sees to leap years: 1 March is day 61 in 2024 and day 60 in 2023.
  return static_cast<int>((sys_days(start / month / day) - sys_days(start / 1 / 1)).count()) + 1;
}

std::string TimeEx::getDate(double stamp, std::string_view format) {
  const std::tm time = localTime(stamp);
  return engine::formatText(format, time.tm_year + 1900, time.tm_mon + 1, time.tm_mday);
}

std::string TimeEx::getDateForKey(std::optional<double> stamp, std::string_view format) {
  return getDate(stamp.value_or(engine::deviceClock().now()), format);
}

std::string TimeEx::getYearMonthDay(std::optional<double> stamp) const {
  return getDate(stamp.value_or(stamp_), "%d年%d月%d日");
}

std::string TimeEx::FormatTime1(double stamp, bool showTime, bool shortForm) {
  const std::tm time = localTime(stamp);
  const std::string date = shortForm ? fmt::format("{:%m/%d}", time) : fmt::format("{:%Y/%m/%d}", time);
  const std::string clock = getHHMM(stamp);
  return showTime || (clock != "00:00" && clock != "23:59") ? date + " " + clock : date;
}

std::string TimeEx::getHHMM(double stamp) { return fmt::format("{:%H:%M}", localTime(stamp)); }

std::string TimeEx::timestampToDate(double stamp) {
  const std::tm time = localTime(stamp);
  return fmt::format("{}月{}日{}点", time.tm_mon + 1, time.tm_mday, time.tm_hour);
}

std::string TimeEx::getCurDateFormat() {
  return fmt::format("{:%Y/%m/%d %H:%M:%S}", localTime(engine::deviceClock().now()));
}

std::string TimeEx::getTodayCountDownFormat() const {
  // Runs from 23:59:59 at second 0 to 00:00:00 at second 86399, hence the 1 taken off.
  return countDownString(kDay - 1 - todaySec_, CountDown::HoursMinutesSeconds);
}

double TimeEx::dateToTimestamp(const std::string& text) {
  std::tm time{};
  const int count = std::sscanf(text.c_str(), "%d/%d/%d %d:%d:%d", &time.tm_year, &time.tm_mon, &time.tm_mday,
                                &time.tm_hour, &time.tm_min, &time.tm_sec);
  // The three parts of the date are required; parts of the time that weren't read keep their 0, so
  // 2024/05/06 means midnight.
  if (count < 3) return 0;
  // `mktime` wants years since 1900 and months from 0: 2024/05 becomes 124 and 4.
  time.tm_year -= 1900;
  time.tm_mon -= 1;
  time.tm_isdst = -1;  // to be found out
  return static_cast<double>(std::mktime(&time));
}

std::string TimeEx::getDateDesc(double stamp) const {
  constexpr const char* kNames[] = {"今天", "昨天", "前天"};
  for (int daysAgo = 0; daysAgo < 3; ++daysAgo) {
    // Steps back from the current time by up to two days; older stamps and those of a later day
    // fall through to the date.
    if (isSameDay(stamp, stamp_ - daysAgo * kDay)) return kNames[daysAgo];
  }
  return getYearMonthDay(stamp);
}
