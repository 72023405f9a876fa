#pragma once

#include <algorithm>
#include <cstddef>
#include <string>
#include <string_view>
#include <utility>

#include "engine/core/Utf8.h"

namespace server {

constexpr int kBadName = 11004001;  // a result code

/// Blanks, fillers, and marks that only tell how others show: with them one name looks like another.
inline bool isBlank(std::string_view letter) {
  constexpr std::pair<char32_t, char32_t> kBlanks[] = {
      {0, ' '},           {0x7F, 0xA0},      {0xAD, 0xAD},     {0x34F, 0x34F},   {0x61C, 0x61C},
      {0x115F, 0x1160},   {0x1680, 0x1680},  {0x17B4, 0x17B5}, {0x180B, 0x180F}, {0x2000, 0x200F},
      {0x2028, 0x202F},   {0x205F, 0x206F},  {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164},
      {0xFE00, 0xFE0F},   {0xFEFF, 0xFEFF},  {0xFFA0, 0xFFA0}, {0xFFF0, 0xFFFB}, {0x1BCA0, 0x1BCA3},
      {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
  const char32_t point = engine::codePoint(letter);
  return std::ranges::any_of(
      kBlanks, [point](const auto& span) { return point >= span.first && point <= span.second; });
}

/// Whether a player or a league can be called so, as far as it fits where names show.
inline bool isName(const std::string& name) {
  constexpr std::size_t kLongest = 7;
  return !name.empty() && engine::utf8len(name) <= kLongest &&
         std::ranges::none_of(engine::Characters(name), isBlank);
}

}  // namespace server
