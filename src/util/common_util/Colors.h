#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

namespace common_util {

/// A colour from "#05a0ff", "0x05a0ff" or "05a0ff", or from a record or list of red, green and blue. With
/// `decimalPairs` a text without a prefix holds decimal numbers up to 99. What can't be read counts 0.
engine::Color colorFromString(const engine::Value& color, bool decimalPairs = false);
/// "05a0ff"
std::string colorToString(engine::Color color);

}  // namespace common_util
