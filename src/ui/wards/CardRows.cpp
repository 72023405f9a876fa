/*
 * Splits the companions into rows of three, keeping their order; seven give 3, 3 and 1.
 */
#include "ui/wards/CardRows.h"

std::vector<std::vector<int>> splitIntoRows(const std::vector<int>& companions) {
  constexpr std::size_t kPerRow = 3;
  std::vector<std::vector<int>> rows;
  for (const int tid : companions) {
    if (rows.empty() || rows.back().size() == kPerRow) rows.emplace_back();
    rows.back().push_back(tid);
  }
  return rows;
}
