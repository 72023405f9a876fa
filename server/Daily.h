#pragma once

#include <cstdint>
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

 private:
  std::int64_t day_ = 0;
  T value_{};
};

}  // namespace server
