#pragma once

#include <cstdint>
#include <string_view>
#include <tuple>
#include <utility>

namespace server {

/// Something that starts anew with each day, as `GameServer::today` counts them.
template <class T>
class Daily {
 public:
  T& on(std::int64_t day) {
    if (day_ != day) {
      before_ = std::exchange(value_, {});
      dayBefore_ = std::exchange(day_, day);
    }
    return value_;
  }
  /// What has come of a day that is over; null once two others have begun, or when nothing has.
  const T* findPast(std::int64_t day) const {
    if (day_ == day) return &value_;
    return dayBefore_ == day ? &before_ : nullptr;
  }

  // As a `KEPT` line would say it, were they public.
  friend auto fieldsOf(Daily& kept) { return std::tie(kept.day_, kept.value_); }
  friend constexpr std::string_view namesOf(const Daily& /*kept*/) { return "day, value"; }

 private:
  std::int64_t day_ = 0;
  T value_{};
  std::int64_t dayBefore_ = 0;
  T before_{};
};

}  // namespace server
