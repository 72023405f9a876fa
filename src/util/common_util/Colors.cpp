/*
 * Turns colours into text and back. Texts are read as three pairs of digits, other values by name
 * or position, and what is written can be read again.
 */
#include "util/common_util/Colors.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>

namespace common_util {
namespace {

std::uint8_t readPair(std::string_view text, std::size_t index, int base) {
  // The start is held within the text, since `substr` throws beyond its end. Of "05a" the second
  // pair is too short and the third empty, so both give 0.
  const std::string_view pair = text.substr(std::min(text.size(), index * 2), 2);
  std::uint8_t number = 0;
  if (pair.size() == 2) std::from_chars(pair.data(), pair.data() + 2, number, base);
  return number;
}

}  // namespace

engine::Color colorFromString(const engine::Value& color, bool decimalPairs) {
  if (!color.isText()) {
    const auto component = [&](const char* name, int index) {
      const engine::Value& number = color.has(name) ? color[name] : color[index];
      return number.toInt<std::uint8_t>();
    };
    return {component("r", 0), component("g", 1), component("b", 2)};
  }
  std::string_view digits = color.toText();
  for (const std::string_view prefix : {"0x", "0X", "#"}) {
    if (!digits.starts_with(prefix)) continue;
    digits.remove_prefix(prefix.size());
    // A prefix settles that the digits are hexadecimal: "#05a0ff" gives 5, 160 and 255 even when
    // decimal pairs were asked for.
    decimalPairs = false;
  }
  const int base = decimalPairs ? 10 : 16;
  return {readPair(digits, 0, base), readPair(digits, 1, base), readPair(digits, 2, base)};
}

std::string colorToString(engine::Color color) {
  return fmt::format("{:02x}{:02x}{:02x}", color.r, color.g, color.b);
}

}  // namespace common_util
