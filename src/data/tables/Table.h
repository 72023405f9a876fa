#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/tables/TableBase.h"

/// The rows of a table by key. They only change when the table is loaded anew, between frames: what is
/// derived from them stands beside them.
template <class RowType, class KeyType>
class Table : public TableBase {
 public:
  using Row = RowType;
  using Key = KeyType;

  /// Null when there is no such row.
  const Row* find(const Key& key) const {
    const auto id = std::lower_bound(ids_.begin(), ids_.end(), key);
    return id == ids_.end() || *id != key ? nullptr : &rows_[static_cast<std::size_t>(id - ids_.begin())];
  }
  /// All keys, ascending; the rows stand in the same order.
  const std::vector<Key>& getIds() const { return ids_; }
  const std::vector<Row>& getRows() const { return rows_; }

 protected:
  Table(std::string name, Key Row::*key, std::vector<Column> columns)
      : TableBase(std::move(name), std::move(columns)), key_(key) {}

  /// An empty row, and a log line, when there is no such row.
  const Row& rowOf(const Key& key) const {
    if (const Row* row = find(key)) return *row;
    reportMissingRow(key);
    return emptyRow_;
  }
  /// The path of a cell that holds only the file's name; the empty text when there is no such row.
  std::string pathOf(const Key& key, std::string Row::*cell, std::string_view before,
                     std::string_view after) const {
    const Row* row = find(key);
    return row ? std::string(before).append(row->*cell).append(after) : std::string();
  }

 private:
  std::function<void()> readNewRows(std::string_view text) override {
    std::vector<Row> read;
    readRows(text, [&read] { return &read.emplace_back(); });
    std::vector<Key> keys;
    for (const Row& row : read) keys.push_back(row.*key_);
    const std::vector<std::size_t> order = orderOf(keys);
    std::vector<Key> ids;
    std::vector<Row> rows;
    ids.reserve(order.size());
    rows.reserve(order.size());
    for (const std::size_t place : order) {
      ids.push_back(keys[place]);
      rows.push_back(std::move(read[place]));
    }
    return [this, ids = std::move(ids), rows = std::move(rows)]() mutable {
      ids_ = std::move(ids);
      rows_ = std::move(rows);
    };
  }

  Key Row::*key_;
  std::vector<Key> ids_;
  std::vector<Row> rows_;
  Row emptyRow_{};
};
