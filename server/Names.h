#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>

#include "engine/core/Utf8.h"

namespace server {

constexpr int kBadName = 11004001;  // a result code

/// Whether a player or a league can be called so, as far as it fits where names show.
inline bool isName(const std::string& name) {
  constexpr std::size_t kLongest = 7;
  constexpr char32_t kWideBlank = 0x3000;  // which Chinese input methods write
  const auto isBlank = [](std::string_view letter) {
    const char32_t point = engine::codePoint(letter);
    return point <= ' ' || point == kWideBlank;
  };
  return !name.empty() && engine::utf8len(name) <= kLongest &&
         std::ranges::none_of(engine::Characters(name), isBlank);
}

}  // namespace server
