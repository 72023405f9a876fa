#pragma once

#include <algorithm>
#include <string>

/// Stands for a "#" that is none of the marks of `changeString`.
constexpr char kOwnHash = '\x01';

/// Lets a text from outside, such as a player's name, stand for itself among these marks.
inline std::string escapeMarks(std::string text) {
  std::ranges::replace(text, '#', kOwnHash);
  return text;
}
