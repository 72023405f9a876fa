/*
 * Picks the sign-in rewards of a month: awardsOf groups the table's rows into lists, chooses one
 * by the months since the server opened, and cuts it to the length of the current month.
 */
#include "rules/MonthlySign.h"

#include <algorithm>
#include <chrono>
#include <iterator>
#include <map>

#include "config/ActivitySignConfig.h"

namespace monthly_sign {
namespace {

std::chrono::year_month yearMonthOf(double now) {
  using namespace std::chrono;
  // Shifted by 8 hours, so that the UTC calendar below yields the UTC+8 date.
  const sys_seconds time{seconds(static_cast<std::int64_t>(now)) + hours(8)};
  const year_month_day date{floor<days>(time)};
  return date.year() / date.month();
}

}  // namespace

std::int64_t monthOf(double now) {
  const std::chrono::year_month month = yearMonthOf(now);
  // December 2024 is 24300 and January 2025 is 24301, so differences hold across years.
  return std::int64_t{int{month.year()}} * 12 + unsigned{month.month()};
}

std::vector<std::vector<Triple>> awardsOf(double serverOpenTime, double now) {
  std::map<std::int64_t, std::vector<std::vector<Triple>>> lists;  // by months since the opening, from 1
  for (const auto& row : ActivitySignConfig.getRows()) lists[row.id / 100].push_back(row.sign_award);
  if (lists.empty()) return {};
  const auto last = static_cast<std::int64_t>(lists.size());
  // The opening month is 1; once the lists run out, the last one stays.
  const std::int64_t month = std::clamp<std::int64_t>(monthOf(now) - monthOf(serverOpenTime) + 1, 1, last);
  std::vector<std::vector<Triple>> awards = std::next(lists.begin(), month - 1)->second;
  const std::chrono::year_month_day_last end{yearMonthOf(now) / std::chrono::last};
  awards.resize(std::min<std::size_t>(awards.size(), unsigned{end.day()}));
  return awards;
}

}  // namespace monthly_sign
