#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "data/tables/Cells.h"

/// What all data tables share: their name, their file and the registry in which the loader finds them.
class TableBase {
 public:
  virtual ~TableBase() = default;
  TableBase(const TableBase&) = delete;
  TableBase& operator=(const TableBase&) = delete;

  /// The table of that name; null when there is none.
  static TableBase* find(std::string_view name);

  const std::string& getName() const { return name_; }
  bool isLoaded() const { return loaded_; }
  /// Reads the table's file; what it returns puts the new rows into place. Throws when there is no file or it
  /// is no table; wrong cells are named in the log and stay empty.
  std::function<void()> read();
  void load() { read()(); }
  /// Takes the rows from a text in place of the file.
  void load(std::string_view text) { read(text)(); }

  /// Counts how often rows have been put into place, in any table.
  static int getLoads() { return loads_; }

 protected:
  /// A column: its name in the file, and how a cell gets into a row.
  struct Column {
    template <class Row, class Cell>
    Column(std::string columnName, Cell Row::*cell)
        : name(std::move(columnName)), read([cell](void* row, std::string_view text) {
            return readCell(text, static_cast<Row*>(row)->*cell);
          }) {}

    std::string name;
    std::function<bool(void* row, std::string_view text)> read;
  };

  /// The first column is the key.
  TableBase(std::string name, std::vector<Column> columns) : TableBase(name, name + ".csv", columns) {}
  /// For a table whose file is of a form of its own.
  TableBase(std::string name, std::string file, std::vector<Column> columns = {});

  /// Fills a row that `addRow` makes for each line of the text.
  void readRows(std::string_view text, const std::function<void*()>& addRow) const;
  /// Where the rows stand, by ascending key. Of several with one key the last holds.
  std::vector<std::size_t> orderOf(const std::vector<std::int64_t>& keys) const;
  std::vector<std::size_t> orderOf(const std::vector<std::string>& keys) const;
  void reportMissingRow(const engine::Value& key) const;

 private:
  std::function<void()> read(std::string_view text);
  virtual std::function<void()> readNewRows(std::string_view text) = 0;
  template <class Key>
  std::vector<std::size_t> sortedOrder(const std::vector<Key>& keys) const;

  std::string name_;
  std::string file_;
  std::vector<Column> columns_;
  bool loaded_ = false;
  static int loads_;
};
