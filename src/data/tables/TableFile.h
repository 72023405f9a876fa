#pragma once

#include <deque>
#include <string>
#include <string_view>
#include <vector>

/// A table as text: comma-separated cells, quoted where a cell holds a comma, a quote or a line break. The
/// first line names the columns, the second their kinds.
class TableFile {
 public:
  explicit TableFile(std::string_view text);

  const std::vector<std::string>& getNames() const { return names_; }
  const std::vector<std::string>& getKinds() const { return kinds_; }
  /// Takes the cells of the next row; false at the end. The cells are valid until the next call.
  bool nextRow(std::vector<std::string_view>& cells);
  /// The line of the file on which the last row began, counting from 1.
  int getLine() const { return rowLine_; }

 private:
  std::string_view nextCell(bool& endsRow);

  std::string_view rest_;
  std::vector<std::string> names_;
  std::vector<std::string> kinds_;
  std::deque<std::string> unquoted_;  // this row's cells that had doubled quotes
  int line_ = 1;
  int rowLine_ = 0;
};
