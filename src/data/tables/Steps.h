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

/// The row of a rank, by the column that says for which ranks it is: {3} for one, {4,10} for all between.
/// Null when there is none.
template <class Row>
const Row* bracketOf(const std::vector<const Row*>& rows, std::vector<std::int64_t> Row::*ranks,
                     std::int64_t rank) {
  const auto holds = [ranks, rank](const Row* row) {
    const std::vector<std::int64_t>& range = row->*ranks;
    return !range.empty() && range.front() <= rank && rank <= range.back();
  };
  const auto found = std::ranges::find_if(rows, holds);
  return found == rows.end() ? nullptr : *found;
}
