/*
 * Runs SQL on one encrypted SQLite file and answers the rows as records. The file is opened by
 * attempt() whenever there is no handle, so dropping the handle is how run() has it opened anew.
 * Every opening sets the key and runs the statements for the tables. Damage is met in steps: open
 * again, then set the file aside and start with a new one; where no file can be made, a database
 * in memory serves instead.
 */
#include "engine/system/Database.h"

#define SQLITE_HAS_CODEC  // declares sqlite3_key
#include <sqlite3.h>

#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

using Statement = std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)>;

void bind(sqlite3_stmt* statement, int index, const Value& value) {
  switch (value.kind()) {
    case Value::Kind::Nothing:
      sqlite3_bind_null(statement, index);
      break;
    case Value::Kind::Boolean:
      // SQLite has no type for booleans, so one is read back as the whole number 0 or 1.
      sqlite3_bind_int(statement, index, value.toBool());
      break;
    case Value::Kind::Whole:
      sqlite3_bind_int64(statement, index, value.toInt());
      break;
    case Value::Kind::Real:
      sqlite3_bind_double(statement, index, value.toReal());
      break;
    default: {
      const std::string text = value.print();
      // SQLite is told to copy the text, which is gone at the end of this block.
      sqlite3_bind_text64(statement, index, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
    }
  }
}

Value readColumn(sqlite3_stmt* statement, int column) {
  switch (sqlite3_column_type(statement, column)) {
    case SQLITE_NULL:
      return {};
    case SQLITE_INTEGER:
      return static_cast<std::int64_t>(sqlite3_column_int64(statement, column));
    case SQLITE_FLOAT:
      return sqlite3_column_double(statement, column);
    default: {
      // Texts and blobs both become strings. The length is asked for, so zero bytes inside
      // survive, and an empty blob comes as null.
      const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement, column));
      return std::string(bytes ? bytes : "",
                         static_cast<std::size_t>(sqlite3_column_bytes(statement, column)));
    }
  }
}

// A file that the key doesn't fit is reported as SQLITE_NOTADB too, and so is treated as damaged.
bool isDamage(int result) { return result == SQLITE_NOTADB || result == SQLITE_CORRUPT; }

}  // namespace

void Database::Close::operator()(sqlite3* handle) const { sqlite3_close(handle); }

Database::Database(Files& files, std::string path, std::string key, std::string tables)
    : files_(files), path_(std::move(path)), key_(std::move(key)), tables_(std::move(tables)) {
  // Reads from the file at once, so damage is found and dealt with here and not at the first real
  // statement.
  run("SELECT count(*) FROM sqlite_master");
}

int Database::open() {
  const int result = open(path_);
  // A file with content is never replaced by memory here; its error goes back to run(), which
  // decides what to do. Only a missing or empty file leads to the database in memory.
  if (result == SQLITE_OK || files_.getSize(path_).value_or(0) > 0) return result;
  printRelease("Can't make %s, so nothing new is kept: %s", path_, sqlite3_errstr(result));
  return open(":memory:");
}

int Database::open(const std::string& path) {
  sqlite3* handle = nullptr;
  int result = sqlite3_open(path.c_str(), &handle);
  // SQLite can hand out a handle even when opening fails, and that one must be closed as well.
  handle_.reset(handle);
  if (result == SQLITE_OK) {
    sqlite3_busy_timeout(handle, 1000);
    // The key must come before anything that reads the file.
    sqlite3_key(handle, key_.data(), static_cast<int>(key_.size()));
    // The key is no password that someone could guess, so there is no need to make each attempt slow.
    sqlite3_exec(handle, "PRAGMA kdf_iter = 1", nullptr, nullptr, nullptr);
    // Runs at each opening, so these statements must bear tables that exist already.
    result = sqlite3_exec(handle, tables_.c_str(), nullptr, nullptr, nullptr);
  }
  if (result != SQLITE_OK) handle_.reset();
  return result;
}

std::optional<Value::List> Database::run(const std::string& statement, const Value::List& values) {
  Value::List rows;
  int result = attempt(statement, values, rows);
  // A read error is tried again with a new handle but never costs the file; only damage that shows
  // twice does.
  if (isDamage(result) || result == SQLITE_IOERR) {
    handle_.reset();  // the reading may have failed, not the file
    result = attempt(statement, values, rows);
  }
  if (isDamage(result)) {
    handle_.reset();
    if (files_.setAside(path_)) result = attempt(statement, values, rows);
  }
  // An empty list is a success without rows, a missing one a refusal.
  if (result == SQLITE_DONE) return rows;
  printRelease("The database refuses \"%s\": %s", statement,
               handle_ ? sqlite3_errmsg(handle_.get()) : sqlite3_errstr(result));
  return std::nullopt;
}

int Database::attempt(const std::string& statement, const Value::List& values, Value::List& rows) {
  // A second attempt mustn't add to the rows that a broken first one left.
  rows.clear();
  int result = handle_ ? SQLITE_OK : open();
  if (result != SQLITE_OK) return result;
  sqlite3_stmt* prepared = nullptr;
  result = sqlite3_prepare_v2(handle_.get(), statement.c_str(), -1, &prepared, nullptr);
  // Finalized on return, before run() may drop the handle: SQLite doesn't close a database that
  // still has statements.
  const Statement guard(prepared, sqlite3_finalize);
  // SQLite counts parameters from 1, so values[0] goes to 1.
  for (std::size_t i = 0; i < values.size(); ++i) bind(prepared, static_cast<int>(i) + 1, values[i]);
  while (result == SQLITE_OK || result == SQLITE_ROW) {
    result = sqlite3_step(prepared);
    if (result != SQLITE_ROW) break;
    Value row = Value::Record();
    for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
      row.set(sqlite3_column_name(prepared, i), readColumn(prepared, i));
    }
    rows.push_back(std::move(row));
  }
  return result;
}

}  // namespace engine
