#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Value.h"

struct sqlite3;

namespace engine {

/// An SQLite file that can only be read with its key.
class Database {
 public:
  /// Opens or creates the file. One that the key doesn't open is set aside, named in the log, and a new one
  /// made in its place.
  Database(const std::string& path, const std::string& key);

  /// Runs one statement, its question marks filled with the values (as data, never as SQL). Answers the rows
  /// as records by column name; `failed`, when given, tells whether the statement went wrong.
  std::vector<Value> run(const std::string& statement, const Value::List& values = {},
                         bool* failed = nullptr);

 private:
  struct Close {
    void operator()(sqlite3* handle) const;
  };
  std::unique_ptr<sqlite3, Close> handle_;
};

}  // namespace engine
