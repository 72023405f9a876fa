/*
 * Registers tables by name and loads their rows in two stages. `read` parses the text through
 * `readNewRows` and returns a function; calling that function puts the rows into place, marks the
 * table as loaded and raises the count shared by all tables. `readRows` matches the file's columns
 * to the known ones by name and passes each cell to its column's reader. `orderOf` then gives the
 * sorted order without duplicates that the binary search in `Table` relies on.
 */
#include "data/tables/TableBase.h"

#include <algorithm>
#include <map>
#include <numeric>

#include "data/tables/TableFile.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace {

std::map<std::string, TableBase*, std::less<>>& registry() {
  // Built at first use, so tables that are static objects in other files can register in whatever
  // order they are constructed.
  static std::map<std::string, TableBase*, std::less<>> tables;
  return tables;
}

}  // namespace

TableBase::TableBase(std::string name, std::string file, std::vector<Column> columns)
    : name_(std::move(name)), file_(std::move(file)), columns_(std::move(columns)) {
  // The map holds a bare pointer, so a table must outlive the lookups. A name that is already
  // there keeps its first table.
  registry().emplace(name_, this);
}

TableBase* TableBase::find(std::string_view name) {
  const auto found = registry().find(name);
  return found == registry().end() ? nullptr : found->second;
}

int TableBase::loads_ = 0;

std::function<void()> TableBase::read() {
  const auto text = engine::files().read("config/" + file_);
  if (!text) throw engine::Error("The table " + name_ + " has no file");
  return read(*text);
}

std::function<void()> TableBase::read(std::string_view text) {
  // Parsing is done before the function is returned, so a text that throws leaves the old rows as
  // they were.
  return [this, replace = readNewRows(text)] {
    replace();
    loaded_ = true;
    // Raised after the rows are in place: `Derived` compares this count with its own and works its
    // value out anew when they differ.
    ++loads_;
  };
}

void TableBase::readRows(std::string_view text, const std::function<void*()>& addRow) const {
  TableFile file(text);
  // Columns are matched by name: an update may bring more or fewer than this build knows.
  std::vector<const Column*> columns;
  for (const std::string& name : file.getNames()) {
    const auto column = std::find_if(columns_.begin(), columns_.end(),
                                     [&](const Column& known) { return known.name == name; });
    // A column that isn't known gets a null, which keeps this list in step with the cells of a
    // row.
    columns.push_back(column == columns_.end() ? nullptr : &*column);
  }
  for (const Column& column : columns_) {
    if (std::find(columns.begin(), columns.end(), &column) != columns.end()) continue;
    // Rows can't be found without their key, so a missing first column ends the load. Any other is
    // only logged, and its fields keep their defaults.
    if (&column == &columns_.front())
      throw engine::Error("The file of " + name_ + " has no column " + column.name);
    engine::printRelease("%s: the column %s is missing", name_, column.name);
  }
  std::vector<std::string_view> cells;
  while (file.nextRow(cells)) {
    // The row is made before its cells are counted, so a short line still yields a row. The
    // pointer serves only until the next `addRow`, which may move the rows.
    void* const row = addRow();
    if (cells.size() != columns.size()) {
      engine::printRelease("%s, line %d: %d cells for %d columns", name_, file.getLine(), cells.size(),
                           columns.size());
    }
    for (std::size_t i = 0; i < std::min(cells.size(), columns.size()); ++i) {
      if (!columns[i] || columns[i]->read(row, cells[i])) continue;
      engine::printRelease("%s, line %d, column %s: \"%s\" is not of the column's kind", name_,
                           file.getLine(), columns[i]->name, cells[i]);
    }
  }
}

template <class Key>
std::vector<std::size_t> TableBase::sortedOrder(const std::vector<Key>& keys) const {
  std::vector<std::size_t> sorted(keys.size());
  std::iota(sorted.begin(), sorted.end(), 0);
  // Has to be stable: places with equal keys stay in file order, so the later one replaces the
  // earlier below. Keys 5, 3, 5 sort to the places 1, 0, 2 and give the order 1, 2.
  std::stable_sort(sorted.begin(), sorted.end(),
                   [&](std::size_t a, std::size_t b) { return keys[a] < keys[b]; });
  std::vector<std::size_t> order;
  order.reserve(sorted.size());
  for (const std::size_t place : sorted) {
    if (!order.empty() && keys[order.back()] == keys[place]) {
      engine::printRelease("%s: the key %s stands there twice", name_, keys[place]);
      order.pop_back();
    }
    order.push_back(place);
  }
  return order;
}

std::vector<std::size_t> TableBase::orderOf(const std::vector<std::int64_t>& keys) const {
  return sortedOrder(keys);
}

std::vector<std::size_t> TableBase::orderOf(const std::vector<std::string>& keys) const {
  return sortedOrder(keys);
}

void TableBase::reportMissingRow(const engine::Value& key) const {
  engine::writeLog(engine::LogChannel::Release, name_ + "没有id：" + key.print());
}
