#pragma once

#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Findings.h"
#include "engine/core/Value.h"

/// A data table as its file holds it, with what its header says of each column.
class Sheet {
 public:
  struct Column {
    std::string name;
    std::string kind;
    // What stands after the kind:
    std::string table;    // that the cells refer to
    std::string text;     // the pattern of a key in the language file
    std::string formula;  // that makes the key of other columns
    std::string system;   // that opens the whole table
    std::set<std::string> words;

    bool has(const std::string& word) const { return words.contains(word); }
    /// Whether players get what stands there.
    bool isAward() const {
      return has("gives") || has("rewards") || (kind == "triples" && name.find("award") != std::string::npos);
    }
  };
  struct Row {
    int line;
    std::vector<engine::Value> cells;
  };

  /// Reads the file and names what can't be read as the column's kind.
  Sheet(std::string name, std::string_view text, Findings& findings);

  const std::string& getName() const { return name_; }
  const std::vector<Column>& getColumns() const { return columns_; }
  const std::vector<Row>& getRows() const { return rows_; }
  bool hasKey(const std::string& key) const { return keys_.contains(key); }
  /// The place of a column; nothing when there is none of that name.
  std::optional<std::size_t> findColumn(std::string_view name) const;

  /// Names table, row and column of a mistake.
  Finding describe(const Row& row, const Column& column, std::string_view text) const;
  void report(Findings& findings, const Row& row, const Column& column, std::string_view text) const {
    findings.errors.push_back(describe(row, column, text));
  }
  /// For what stands in the header.
  void report(Findings& findings, std::string text) const;

 private:
  void readHeader(const std::vector<std::string>& names, const std::vector<std::string>& kinds,
                  Findings& findings);
  void readCell(Row& row, std::size_t index, std::string_view text, Findings& findings) const;
  void readWord(Column& column, const std::string& word, Findings& findings) const;

  std::string name_;
  std::vector<Column> columns_;
  std::vector<Row> rows_;
  std::set<std::string> keys_;
};
