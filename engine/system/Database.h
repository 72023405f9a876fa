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
  /// Opens or creates the file. One that the key doesn't open is set aside, named in the log, and a new one
  /// made in its place. Where no file can be had, the content lasts as long as this object.
  Database(Files& files, const std::string& path, const std::string& key);

  /// Runs one statement, its question marks filled with the values (as data, never as SQL). Answers the rows
  /// as records by column name, or nothing when the statement went wrong; the log tells why.
  std::optional<Value::List> run(const std::string& statement, const Value::List& values = {});

 private:
  int open(const std::string& path, const std::string& key);

  struct Close {
    void operator()(sqlite3* handle) const;
  };
  std::unique_ptr<sqlite3, Close> handle_;
};

}  // namespace engine
