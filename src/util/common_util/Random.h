#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/Engine.h"
#include "engine/core/Random.h"

/// Chance for everyday use; `engine::randomSource()` gives plain numbers. None of it is fit for secrets.
namespace common_util {

/// One of the numbers with so many decimals from `min` to `max`, both included.
double randomFloat(double min, double max, int digits = 1);
/// A character from `from` to `to`, both included.
char randomChar(char from, char to);
/// Random letters and digits; the last `timeDigits` characters, all but the first at most, are the last
/// digits of the time in seconds.
std::string randomString(int length, int timeDigits = 0);
std::string randomNumString(int length);

/// The list in a random order.
template <class T>
std::vector<T> shuffle(std::vector<T> list) {
  for (std::size_t left = list.size(); left > 1; --left) {
    const auto chosen = engine::randomSource().whole(0, static_cast<std::int64_t>(left) - 1);
    std::swap(list[left - 1], list[static_cast<std::size_t>(chosen)]);
  }
  return list;
}

}  // namespace common_util
