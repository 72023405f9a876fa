#pragma once

#include <cstdint>
#include <ctime>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Object.h"

/// The server's clock: the last time stamp that the server gave plus the time that has passed since; and the
/// forms in which screens show durations, dates and clock times. Stamps are seconds since the epoch, with
/// fractions. Game days begin at 0 h in UTC+8, but dates and clock times are shown in the device's time zone.
class TimeEx : public engine::Object {
 public:
  TimeEx();

  void setCurTimeStamp(double stamp);
  double getCurTimeStamp() const { return stamp_; }
  double getLastTimeStamp() const { return lastStamp_; }
  /// Seconds since 0 h of the game day.
  int getTodaySecond() const { return todaySec_; }
  /// The stamp of the game day's 0 h.
  double getZeroTime() const;
  void update(double dt);

  // --- durations in seconds; a second that has begun counts in full, and below 0 is 0 ---
  /// 01:01:01, or 2天01:01:01
  static std::string getDayFormat(double seconds);
  /// 2day:01:01:01
  static std::string GetDayFormatStr(double seconds);
  /// The time of the game day: 06:13:20
  std::string getCurTime() const { return getDayFormat(todaySec_); }
  /// 1时05分 or 1时05分09秒; below an hour always 5分09秒
  static std::string getChTime(double seconds, bool withSeconds = false);
  /// The parts that are not 0: 1小时5秒
  static std::string getDescTime(double seconds);
  /// Hours (also beyond 24), minutes and seconds in a printf-style format.
  static std::string Get24FormatStr(double seconds, std::string_view format = "%02d:%02d:%02d");
  /// Hours and minutes, or below an hour minutes and seconds.
  static std::string timeFormatStr(double seconds);
  /// Hours, minutes and seconds, or below an hour minutes and seconds.
  static std::string getFitFomatStr(double seconds);
  /// Minutes and seconds within the hour.
  static std::string GetHoursFormatStr(double seconds);
  /// Hours and minutes.
  static std::string GetHoursMinuteFormatStr(double seconds);
  /// Minutes and seconds as four digits, for pictures of digits. Cut to whole seconds.
  static std::string GetHoursNum(double seconds);
  static std::int64_t transferSecondToHour(double seconds);
  static std::int64_t transferSecondToDay(double seconds);

  enum class CountDown { MinutesSeconds, HoursMinutes, HoursMinutesSeconds };
  /// Cut to whole seconds. With `days`, a day or more shows as the days alone: 2天
  static std::string countDownString(double seconds, CountDown form = CountDown::MinutesSeconds,
                                     bool days = false);

  // --- dates and clock times; where no stamp is given, those of the server's clock ---
  struct Date {
    int year;
    int month;
    int day;
    int weekday;  // 1 is Sunday
  };
  Date getYTD(std::optional<double> stamp = {}) const;
  static int getMonth(double stamp);
  bool isSameDay(double stamp, std::optional<double> other = {}) const;
  /// The day's number in its year, counting from 1.
  static int getDayIndexInYear(int year, int month, int day);
  /// Year, month and day in a printf-style format.
  static std::string getDate(double stamp, std::string_view format = "%02d/%02d/%02d");
  /// 2024-5-6; without a stamp by the device's clock.
  static std::string getDateForKey(std::optional<double> stamp = {}, std::string_view format = "%d-%d-%d");
  /// 2024年5月6日
  std::string getYearMonthDay(std::optional<double> stamp = {}) const;
  /// 2024/05/06 09:30, in short 05/06 09:30. Without `showTime` a time at either end of the day is left out.
  static std::string FormatTime1(double stamp, bool showTime = true, bool shortForm = false);
  /// 09:30
  static std::string getHHMM(double stamp);
  /// 05/06 09:30
  static std::string getHHMMSS(double stamp) { return FormatTime1(stamp, true, true); }
  /// 5月6日9点
  static std::string timestampToDate(double stamp);
  /// The device's clock: 2024/05/06 09:30:00
  static std::string getCurDateFormat();
  /// The time left of the game day, to its last second.
  std::string getTodayCountDownFormat() const;
  /// From "2024/05/06 09:30:00", the time or its end may be missing; 0 when the text is no date.
  static double dateToTimestamp(const std::string& text);
  /// 今天, 昨天, 前天 or the date
  std::string getDateDesc(double stamp) const;

 private:
  double stamp_ = 0;
  double lastStamp_ = 0;
  double preOSTime_ = 0;  // steady, so that setting the device's clock doesn't move this one
  int todaySec_ = 0;
};

/// The one clock; `Game` makes it with the frame modules.
extern TimeEx* TimeUtil;
