/*
 * Draws random numbers and texts from the engine's shared random source, always as whole numbers
 * that are then scaled or turned into characters.
 */
#include "util/common_util/Random.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"

namespace common_util {

double randomFloat(double min, double max, int digits) {
  const double unit = std::pow(10, digits);
  // From 0.5 to 1.5 with two digits, a whole number from 50 to 150 is drawn and divided by 100.
  // Rounding keeps the limits exact where the product falls just beside a whole number.
  return static_cast<double>(
             engine::randomSource().whole(std::llround(min * unit), std::llround(max * unit))) /
         unit;
}

char randomChar(char from, char to) { return static_cast<char>(engine::randomSource().whole(from, to)); }

std::string randomString(int length, int timeDigits) {
  const std::string time = fmt::format("{:.0f}", std::floor(engine::deviceClock().now()));
  // At least one character stays random, and a length of 0 gives 0 here, not -1. Length 8 with 4
  // time digits means 4 random characters, then the last 4 digits of the time.
  const int fromTime = std::max(std::min({timeDigits, length - 1, static_cast<int>(time.size())}), 0);
  std::string text;
  for (int i = fromTime; i < length; ++i) {
    constexpr std::pair<char, char> kKinds[] = {{'0', '9'}, {'a', 'z'}, {'A', 'Z'}};
    // The kind is drawn first, so a given digit comes up more often than a given letter.
    const auto [first, last] = kKinds[engine::randomSource().whole(0, 2)];
    text += randomChar(first, last);
  }
  return text + time.substr(time.size() - static_cast<std::size_t>(fromTime));
}

std::string randomNumString(int length) {
  std::string text;
  for (int i = 0; i < length; ++i) text += randomChar('0', '9');
  return text;
}

}  // namespace common_util
