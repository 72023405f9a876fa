/*
 * Splits a text into rows and cells without copying more than it must. The constructor takes the
 * first two rows as names and kinds, so `nextRow` then goes on with the data. Cells are views into
 * the text, which has to outlive them, or into `unquoted_`, which the next row clears.
 */
#include "data/tables/TableFile.h"

#include <algorithm>

namespace {

std::vector<std::string> owned(const std::vector<std::string_view>& cells) {
  return {cells.begin(), cells.end()};
}

}  // namespace

TableFile::TableFile(std::string_view text) : rest_(text) {
  if (rest_.starts_with("\xEF\xBB\xBF")) rest_.remove_prefix(3);  // spreadsheets begin their files so
  std::vector<std::string_view> cells;
  if (nextRow(cells)) names_ = owned(cells);
  if (nextRow(cells)) kinds_ = owned(cells);
}

bool TableFile::nextRow(std::vector<std::string_view>& cells) {
  cells.clear();
  unquoted_.clear();
  // Skips blank lines as well as the line end that the last cell left. Only "\n" counts as a line,
  // so "\r\n" counts once.
  while (!rest_.empty() && (rest_.front() == '\n' || rest_.front() == '\r')) {
    line_ += rest_.front() == '\n' ? 1 : 0;
    rest_.remove_prefix(1);
  }
  if (rest_.empty()) return false;
  rowLine_ = line_;
  for (bool endsRow = false; !endsRow;) cells.push_back(nextCell(endsRow));
  return true;
}

std::string_view TableFile::nextCell(bool& endsRow) {
  std::string_view cell;
  if (rest_.starts_with('"')) {
    std::size_t end = 1;
    bool hasQuotes = false;
    // A quote followed by another is part of the cell, and both are stepped over; a single one
    // ends it.
    while (end < rest_.size() && (rest_[end] != '"' || rest_.substr(end + 1).starts_with('"'))) {
      hasQuotes |= rest_[end] == '"';
      end += rest_[end] == '"' ? 2 : 1;
    }
    end = std::min(end, rest_.size());
    cell = rest_.substr(1, end - 1);
    rest_.remove_prefix(std::min(end + 1, rest_.size()));
    line_ += static_cast<int>(std::count(cell.begin(), cell.end(), '\n'));
    if (hasQuotes) {
      std::string plain;
      for (std::size_t i = 0; i < cell.size(); ++i) {
        // Keeps the first quote of each pair and skips the second: a""b becomes a"b.
        plain += cell[i];
        if (cell[i] == '"') ++i;
      }
      // A deque doesn't move its strings as it grows at the end, so views of earlier cells stay
      // valid.
      cell = unquoted_.emplace_back(std::move(plain));
    }
  }
  // Whatever stands between the cell and the next comma belongs to it, or is a slip.
  const std::size_t end = std::min(rest_.find_first_of(",\r\n"), rest_.size());
  if (cell.empty()) cell = rest_.substr(0, end);
  // A comma is consumed but a line end is left for `nextRow`. A row "a," therefore has two cells,
  // the second empty.
  endsRow = end == rest_.size() || rest_[end] != ',';
  rest_.remove_prefix(endsRow ? end : end + 1);
  return cell;
}
