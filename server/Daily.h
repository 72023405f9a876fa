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
    if (std::exchange(day_, day) != day) value_ = {};
    return value_;
  }

  // As a `KEPT` line would say it, were they public.
  friend auto fieldsOf(Daily& kept) { return std::tie(kept.day_, kept.value_); }
  friend constexpr std::string_view namesOf(const Daily& /*kept*/) { return "day, value"; }

 private:
  std::int64_t day_ = 0;
  T value_{};
};

}  // namespace server
