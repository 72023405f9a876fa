#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

/// Fills a printf-style template that may come from data: %s takes a text or a number as people write it,
/// %d a whole number (reals are cut), %% a percent sign, with the usual widths and precisions.
/// A template that its arguments don't fit gives a log line and comes back as it is.
std::string formatValues(std::string_view format, std::span<const Value> arguments);

template <class... Args>
std::string formatText(std::string_view format, const Args&... arguments) {
  const std::array<Value, sizeof...(Args)> values{Value(arguments)...};
  return formatValues(format, values);
}

}  // namespace engine
