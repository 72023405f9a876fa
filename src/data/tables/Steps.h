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

/// Whether a range of ranks holds one: {3} is a single rank, {4,10} are all between, and {101,0} all from
/// there.
inline bool holdsRank(const std::vector<std::int64_t>& range, std::int64_t rank) {
  if (range.empty() || rank < range.front()) return false;
  return rank <= range.back() || (range.size() > 1 && range.back() == 0);
}

/// The row of a rank, by the column that says for which ranks it is. Null when there is none.
template <class Row>
const Row* bracketOf(const std::vector<const Row*>& rows, std::vector<std::int64_t> Row::*ranks,
                     std::int64_t rank) {
  const auto found = std::ranges::find_if(rows, [&](const Row* row) { return holdsRank(row->*ranks, rank); });
  return found == rows.end() ? nullptr : *found;
}
template <class Row>
const Row* bracketOf(const std::vector<Row>& rows, std::vector<std::int64_t> Row::*ranks, std::int64_t rank) {
  const auto found = std::ranges::find_if(rows, [&](const Row& row) { return holdsRank(row.*ranks, rank); });
  return found == rows.end() ? nullptr : &*found;
}
