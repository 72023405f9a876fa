/*
 * Loads a table into typed cells and reports what is wrong with its form. The constructor reads
 * the header first, because the kinds of the columns choose the reader for each cell below.
 * Findings don't stop the loading: a bad cell keeps its default value and a bad row stays in the
 * table, so one run shows all of them. Afterwards every row has exactly one cell per column, so
 * the other checks can use a column's index on any row.
 */
#include "Sheet.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>
#include <sstream>

#include "data/tables/Cells.h"
#include "data/tables/TableFile.h"
#include "engine/core/Literal.h"
#include "engine/core/Utf8.h"

using engine::Value;

namespace {

/// Reads a cell as the client does; nothing when it isn't of that kind.
template <class Cell>
std::optional<Value> readAs(std::string_view text) {
  Cell cell{};
  // readCell alone decides whether the text fits the kind. Lists are then read again as a literal,
  // so that the checks get one common Value whatever the cell's C++ type; an empty text becomes an
  // empty list.
  if (!readCell(text, cell)) return std::nullopt;
  if constexpr (std::is_arithmetic_v<Cell> || std::is_same_v<Cell, std::string>) {
    return Value(cell);
  } else {
    return text.empty() ? Value(Value::List()) : engine::readLiteral(text);
  }
}

using Reader = std::optional<Value> (*)(std::string_view);

/// Null when there is no such kind.
Reader readerOf(const std::string& kind) {
  static const std::map<std::string, Reader> kReaders{
      {"int", readAs<std::int64_t>},
      {"real", readAs<double>},
      {"text", readAs<std::string>},
      {"note", readAs<std::string>},
      {"color", readAs<std::optional<engine::Color>>},
      {"ints", readAs<std::vector<std::int64_t>>},
      {"texts", readAs<std::vector<std::string>>},
      {"pairs", readAs<std::vector<Pair>>},
      {"triples", readAs<std::vector<Triple>>},
      {"jumps", readAs<std::vector<Jump>>},
      {"any", readAs<Value>},
  };
  // What follows `path:` is a pattern for the checks; the cell itself is read as text.
  const auto reader = kReaders.find(kind.starts_with("path:") ? "text" : kind);
  return reader == kReaders.end() ? nullptr : reader->second;
}

/// What a spreadsheet makes of a stage "1-1", of a long number, of a text that begins with a sign, or of
/// Chinese when it saves in a character set of its own.
bool looksDamaged(const std::string& text) {
  static const std::regex kDamaged(
      R"(#(NAME|REF|VALUE|N/A|DIV/0)[?!]?|=.*|\d+(\.\d+)?E\+\d+|TRUE|FALSE|)"
      R"(\d{1,2}月\d{1,2}日|\d{1,4}/\d{1,2}/\d{1,4}|\d{4}-\d{1,2}-\d{1,2}|)"
      R"(\d{1,2}-(Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec)|(Jan|Feb|Mar|Apr|May|Jun|Jul|Aug|Sep|Oct|Nov|Dec)-\d{1,2})");
  const engine::Characters characters(text);
  // U+FFFD stands in for characters lost in a conversion, so one anywhere is enough. The patterns
  // have to match the whole text: 1.5E+12 or 3/14/2024 is damaged, while a sentence that mentions
  // a date is not.
  return std::any_of(characters.begin(), characters.end(),
                     [](std::string_view character) { return engine::codePoint(character) == U'\uFFFD'; }) ||
         (text.size() < 40 && std::regex_match(text, kDamaged));
}

}  // namespace

Sheet::Sheet(std::string name, std::string_view text, Findings& findings) : name_(std::move(name)) {
  TableFile file(text);
  readHeader(file.getNames(), file.getKinds(), findings);
  std::vector<std::string_view> cells;
  while (file.nextRow(cells)) {
    Row& row = rows_.emplace_back(Row{file.getLine(), {}});
    if (cells.size() != columns_.size()) {
      findings.errors.push_back(
          {name_ + ".csv", row.line, fmt::format("{} cells for {} columns", cells.size(), columns_.size())});
    }
    // A short row is filled up with empty cells and surplus cells are cut off, so the indexes
    // below stay in range.
    cells.resize(columns_.size());
    row.cells.resize(columns_.size());
    for (std::size_t i = 0; i < columns_.size(); ++i) readCell(row, i, cells[i], findings);
    // Comes after the cells are read, as the key is the printed value of the first one. A row with
    // a repeated key is reported but kept.
    if (!row.cells.empty() && !keys_.insert(row.cells[0].print()).second)
      report(findings, row, columns_[0], "the key stands there twice");
  }
}

void Sheet::readCell(Row& row, std::size_t index, std::string_view text, Findings& findings) const {
  const Column& column = columns_[index];
  const Reader reader = readerOf(column.kind);
  const std::optional<Value> value = reader ? reader(text) : std::nullopt;
  // Stored before the checks below, since looksDamaged examines the value that was read and not
  // the raw text.
  if (value) row.cells[index] = *value;
  // At most one finding per cell. A column of an unknown kind has no reader and gives none here,
  // as readHeader has reported it once already.
  if (reader && !value) {
    report(findings, row, column, fmt::format("\"{}\" is not of the kind {}", text, column.kind));
  } else if (looksDamaged(row.cells[index].toText())) {
    report(findings, row, column, fmt::format("\"{}\" is damaged by a spreadsheet", text));
  } else if (column.kind == "text" && column.name == "name" && text.empty()) {
    report(findings, row, column, "a name is missing");
  }
}

void Sheet::readHeader(const std::vector<std::string>& names, const std::vector<std::string>& kinds,
                       Findings& findings) {
  if (names.size() != kinds.size())
    report(findings, fmt::format("{} names and {} kinds of columns", names.size(), kinds.size()));
  for (std::size_t i = 0; i < std::min(names.size(), kinds.size()); ++i) {
    // Has to come before the column is added, or each would find itself. A second column of the
    // same name is still added, because leaving it out would shift all cells after it; findColumn
    // returns the first.
    if (findColumn(names[i])) report(findings, "two columns " + names[i]);
    Column& column = columns_.emplace_back(Column{.name = names[i]});
    std::istringstream words(kinds[i]);
    // The first word is the kind; what follows are the words for readWord, in any order.
    words >> column.kind;
    if (!readerOf(column.kind))
      report(findings, fmt::format("{} is of no known kind: {}", names[i], column.kind));
    for (std::string word; words >> word;) readWord(column, word, findings);
  }
}

void Sheet::readWord(Column& column, const std::string& word, Findings& findings) const {
  static const std::set<std::string> kWords{"run",   "alike", "plain", "jump",  "rewards", "needs", "step",
                                            "leads", "asks",  "ways",  "gives", "later",   "guides"};
  // Tested first, because a table may carry a key rule: `SlgBuildLvConfig*100` also contains a
  // star and would otherwise end up as a formula.
  if (word.find("Config") != std::string::npos) {
    column.table = word;
  } else if (word.find_first_of("*+") != std::string::npos) {
    column.formula = word;
  } else if (word == "lang" || word.starts_with("lang:")) {
    // A bare `lang` means that the cell is the whole name of the text; `lang:item_%s` puts it into
    // a pattern.
    column.text = word == "lang" ? "%s" : word.substr(5);
  } else if (word.starts_with("system:")) {
    column.system = word.substr(7);
  } else if (kWords.contains(word)) {
    column.words.insert(word);
  } else {
    report(findings, fmt::format("{}: \"{}\" means nothing in a header", column.name, word));
  }
}

std::optional<std::size_t> Sheet::findColumn(std::string_view name) const {
  const auto column =
      std::find_if(columns_.begin(), columns_.end(), [&](const Column& known) { return known.name == name; });
  if (column == columns_.end()) return std::nullopt;
  return static_cast<std::size_t>(column - columns_.begin());
}

Finding Sheet::describe(const Row& row, const Column& column, std::string_view text) const {
  return {name_ + ".csv", row.line, fmt::format("row {}, {}: {}", row.cells[0].print(), column.name, text)};
}

void Sheet::report(Findings& findings, std::string text) const {
  findings.errors.push_back({name_ + ".csv", 2, std::move(text)});
}
