#pragma once

#include <algorithm>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "data/tables/TableBase.h"
#include "data/tables/TableFile.h"

/// A column: its name in the file and its cell in the row.
template <class Row>
struct Column {
  std::string name;
  std::variant<std::int64_t Row::*, double Row::*, std::string Row::*, engine::Value Row::*> cell;
};

/// Rows by key, which is their first column. Rows never change after loading; what is derived from them
/// stands beside them.
template <class Row, class Key>
class Table : public TableBase {
 public:
  using Columns = std::vector<Column<Row>>;

  Table(std::string name, Columns columns) : TableBase(std::move(name)), columns_(std::move(columns)) {}

  /// Null when there is no such row.
  const Row* find(const Key& key) const {
    const auto place = std::lower_bound(ids_.begin(), ids_.end(), key);
    if (place == ids_.end() || *place != key) return nullptr;
    return &rows_[static_cast<std::size_t>(place - ids_.begin())];
  }
  /// All keys, ascending.
  const std::vector<Key>& getIds() const { return ids_; }

 protected:
  /// The cell of a row; a missing row gives the empty cell and a log line.
  template <class Cell>
  const Cell& cellOf(const Key& key, Cell Row::*cell) const {
    static const Row kEmpty{};
    if (const Row* row = find(key)) return row->*cell;
    reportMissingRow(engine::Value(key).print());
    return kEmpty.*cell;
  }
  /// A missing row gives the empty text, without a log line.
  std::string pathOf(const Key& key, std::string Row::*cell, std::string_view pattern) const {
    const Row* row = find(key);
    return row ? fillPath(pattern, row->*cell) : std::string();
  }

  void read(std::string_view text) override {
    TableFile file(text);
    // Columns are matched by name: an update may bring more or fewer than this build knows.
    std::vector<const Column<Row>*> columns;
    for (const std::string& name : file.getNames()) columns.push_back(columnOf(name));
    for (const Column<Row>& column : columns_) {
      const auto& names = file.getNames();
      if (std::find(names.begin(), names.end(), column.name) == names.end()) {
        report("the column " + column.name + " is missing");
      }
    }
    std::vector<std::pair<Key, Row>> read;
    std::vector<std::string_view> cells;
    while (file.nextRow(cells)) {
      Row row{};
      for (std::size_t i = 0; i < std::min(cells.size(), columns.size()); ++i) {
        if (!columns[i]) continue;
        const auto readInto = [&](auto cell) { return readCell(cells[i], row.*cell); };
        if (!std::visit(readInto, columns[i]->cell)) reportCell(file.getLine(), columns[i]->name, cells[i]);
      }
      if (cells.size() != columns.size()) {
        report("line " + std::to_string(file.getLine()) + " has " + std::to_string(cells.size()) + " cells");
      }
      Key key = row.*std::get<Key Row::*>(columns_.front().cell);
      read.emplace_back(std::move(key), std::move(row));
    }
    adopt(std::move(read));
  }

 private:
  const Column<Row>* columnOf(const std::string& name) const {
    const auto found = std::find_if(columns_.begin(), columns_.end(),
                                    [&](const Column<Row>& column) { return column.name == name; });
    return found == columns_.end() ? nullptr : &*found;
  }

  void adopt(std::vector<std::pair<Key, Row>> read) {
    std::stable_sort(read.begin(), read.end(),
                     [](const auto& a, const auto& b) { return a.first < b.first; });
    std::vector<Key> ids;
    std::vector<Row> rows;
    ids.reserve(read.size());
    rows.reserve(read.size());
    for (auto& [key, row] : read) {
      if (!ids.empty() && ids.back() == key) {
        report("the key " + engine::Value(key).print() + " stands there twice");
        rows.back() = std::move(row);
      } else {
        ids.push_back(std::move(key));
        rows.push_back(std::move(row));
      }
    }
    ids_ = std::move(ids);
    rows_ = std::move(rows);
  }

  Columns columns_;
  std::vector<Key> ids_;
  std::vector<Row> rows_;
};
