#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Value.h"

struct sqlite3;

namespace engine {

class Files;

/// An SQLite file that can only be read with its key.
class Database {
 public:
  /// `tables` are the statements that make the tables where they are missing. A file that is damaged or has
  /// another key is set aside, named in the log, and a new one made in its place. Where none can be made, the
  /// content lasts as long as this object.
  Database(Files& files, std::string path, std::string key, std::string tables);

  /// Runs one statement, its question marks filled with the values (as data, never as SQL). Answers the rows
  /// as records by column name, or nothing when the statement went wrong; the log tells why.
  std::optional<Value::List> run(const std::string& statement, const Value::List& values = {});

 private:
  // These answer what SQLite does.
  int open();
  int open(const std::string& path);
  int attempt(const std::string& statement, const Value::List& values, Value::List& rows);

  struct Close {
    void operator()(sqlite3* handle) const;
  };
  Files& files_;
  std::string path_;
  std::string key_;
  std::string tables_;
  std::unique_ptr<sqlite3, Close> handle_;  // null until the file could be opened
};

}  // namespace engine
