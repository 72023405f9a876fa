/*
 * Checks the key columns of all tables against what their headers say. Where a column has a
 * formula, the key is computed anew from the other cells of the row and compared; where it is
 * marked as a run, the keys must count up without gaps. Both checks share Formula, though the run
 * check asks it only for the column that counts.
 */
#include "Keys.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <ranges>
#include <utility>

namespace {

using Number = std::int64_t;

/// A sum of products of columns and numbers, such as `type*100+lv`.
class Formula {
 public:
  // Keeps a reference and a view, so the sheet and the text must outlive it. Here both belong to
  // the sheets being checked.
  Formula(const Sheet& sheet, std::string_view text) : sheet_(sheet), text_(text) {}

  /// Nothing when a column is missing.
  std::optional<Number> of(const Sheet::Row& row) const {
    Number sum = 0;
    // With `type*100+lv`, type 2 and lv 3, the first round takes `type*100` and adds 200, the
    // second takes `lv` and adds 3: the key is 203.
    for (std::string_view rest = text_; !rest.empty();) {
      const std::optional<Number> product = productOf(row, takeUntil('+', rest));
      if (!product) return std::nullopt;
      sum += *product;
    }
    return sum;
  }
  /// The column that counts within a run: the last one.
  std::string_view lastColumn() const { return text_.substr(text_.rfind('+') + 1); }

 private:
  // Cuts the part before the sign off the front of `text`, and the sign with it. Without a sign it
  // takes all and leaves `text` empty, which ends the loops of the callers.
  static std::string_view takeUntil(char sign, std::string_view& text) {
    const std::size_t end = std::min(text.find(sign), text.size());
    const std::string_view part = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return part;
  }

  std::optional<Number> productOf(const Sheet::Row& row, std::string_view factors) const {
    Number product = 1;
    while (!factors.empty()) {
      const std::string_view factor = takeUntil('*', factors);
      Number number = 0;
      // What doesn't begin with a number is taken for the name of a column.
      if (std::from_chars(factor.data(), factor.data() + factor.size(), number).ec != std::errc()) {
        const auto column = sheet_.findColumn(factor);
        if (!column) return std::nullopt;
        number = row.cells[*column].toInt();
      }
      product *= number;
    }
    return product;
  }

  const Sheet& sheet_;
  std::string_view text_;
};

void checkFormula(const Sheet& sheet, std::size_t index, Findings& findings) {
  const Sheet::Column& column = sheet.getColumns()[index];
  const Formula formula(sheet, column.formula);
  for (const Sheet::Row& row : sheet.getRows()) {
    const auto key = formula.of(row);
    if (!key) {
      sheet.report(findings, column.formula + " names a column that isn't there");
      // A column that is missing is missing for every row, so one report will do.
      return;
    }
    if (*key != row.cells[index].toInt())
      sheet.report(findings, row, column, fmt::format("{} is {}", column.formula, *key));
  }
}

/// Keys follow each other. Those that are made of columns do so as long as only the last column changes, and
/// runs that are `alike` end with the same number.
void checkRun(const Sheet& sheet, std::size_t index, Findings& findings) {
  const Sheet::Column& column = sheet.getColumns()[index];
  const auto counted = sheet.findColumn(Formula(sheet, column.formula).lastColumn());
  // Sorted by key, since the rows may stand in any order and the loop below compares neighbours.
  std::map<Number, const Sheet::Row*> rows;
  for (const Sheet::Row& row : sheet.getRows()) rows[row.cells[index].toInt()] = &row;
  std::map<Number, const Sheet::Row*> ends;  // by run
  Number last = 0;
  for (const auto& [key, row] : rows) {
    // What is left of a key without its counter names the run: 203 with lv 3 belongs to run 200,
    // 301 with lv 1 to run 300. So going from 203 to 301 is no gap, but from 203 to 205 is. Where
    // no column counts, the whole table is run 0.
    const Number run = counted ? key - row->cells[*counted].toInt() : 0;
    // A new run has a null entry, which marks its first row. Each later row replaces the one
    // before, so that `ends` holds the last row of each run when the loop is done.
    const bool isFirst = !std::exchange(ends[run], row);
    if (!isFirst && key != last + 1)
      sheet.report(findings, *row, column, fmt::format("a gap in the run: the row before is {}", last));
    last = key;
  }
  if (!column.has("alike") || !counted) return;
  const auto endOf = [&](const auto& entry) { return entry.second->cells[*counted].toInt(); };
  const Number longest = std::ranges::max(ends | std::views::transform(endOf));
  // If two runs end with 10 and one with 8, the last row of the third is reported.
  for (const auto& entry : ends) {
    if (endOf(entry) != longest)
      sheet.report(findings, *entry.second, column, fmt::format("the run ends before {}", longest));
  }
}

}  // namespace

void checkKeys(const Sheets& sheets, Findings& findings) {
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      if (!sheet.getColumns()[i].formula.empty()) checkFormula(sheet, i, findings);
      if (sheet.getColumns()[i].has("run")) checkRun(sheet, i, findings);
    }
  }
}
