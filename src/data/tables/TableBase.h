#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Value.h"

/// What all data tables share: their name, their file and the registry in which the loader finds them.
class TableBase {
 public:
  explicit TableBase(std::string name);
  virtual ~TableBase() = default;
  TableBase(const TableBase&) = delete;
  TableBase& operator=(const TableBase&) = delete;

  const std::string& getName() const { return name_; }
  bool isLoaded() const { return loaded_; }
  /// Reads the table's file and replaces all rows at once. Throws when there is no file or it can't be read
  /// at all; wrong cells are named in the log and read as empty.
  void load();

  /// The table of that name; null when there is none.
  static TableBase* find(std::string_view name);

 protected:
  virtual void read(std::string_view text) = 0;

  /// Reads one cell as its column's type. False when it isn't of that type.
  static bool readCell(std::string_view text, std::int64_t& cell);
  static bool readCell(std::string_view text, double& cell);
  static bool readCell(std::string_view text, std::string& cell);
  /// Lists and mixed columns are written as literals; an empty cell is an empty list where the kind says so.
  static bool readCell(std::string_view text, engine::Value& cell);

  void reportMissingRow(const std::string& key) const;
  void reportCell(int line, const std::string& column, std::string_view text) const;
  void report(const std::string& problem) const;

 private:
  std::string name_;
  bool loaded_ = false;
};

/// The pattern with the cell in place of "%s"; the empty text for an empty cell.
std::string fillPath(std::string_view pattern, const std::string& cell);
