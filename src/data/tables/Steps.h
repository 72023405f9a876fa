#pragma once

#include <algorithm>
#include <cstddef>
#include <cstdint>
#include <vector>

/// What holds for the first, the second and each further time, counting from 1, such as a price that rises
/// with every purchase: beyond the end of the list the last entry goes on. Empty when there is none.
template <class Entry>
const Entry& stepOf(const std::vector<Entry>& steps, std::int64_t number) {
  static const Entry none{};
  if (steps.empty()) return none;
  return steps[std::min(static_cast<std::size_t>(std::max<std::int64_t>(number, 1)), steps.size()) - 1];
}
