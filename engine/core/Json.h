#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

namespace engine {

/// Reads the first JSON value of the text and ignores what follows it; nothing when there is none.
/// null is nothing, so a field that holds it is absent.
std::optional<Value> readJson(std::string_view text);
std::string writeJson(const Value& value);

}  // namespace engine
