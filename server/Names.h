#pragma once

#include <algorithm>
#include <cstddef>
#include <string>

#include "engine/core/Utf8.h"

namespace server {

constexpr int kBadName = 11004001;  // a result code

/// Whether a player or a league can be called so, as far as it fits where names show.
inline bool isName(const std::string& name) {
  constexpr std::size_t kLongest = 7;
  const auto isBlank = [](unsigned char letter) { return letter <= ' '; };
  return !name.empty() && name != "系统" && std::ranges::none_of(name, isBlank) &&
         engine::utf8len(name) <= kLongest;
}

}  // namespace server
