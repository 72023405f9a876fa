#include "data/tables/TableBase.h"

#include <charconv>
#include <map>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace {

std::map<std::string, TableBase*, std::less<>>& registry() {
  static std::map<std::string, TableBase*, std::less<>> tables;
  return tables;
}

template <class Number>
bool readNumber(std::string_view text, Number& number) {
  if (text.empty()) return true;
  const auto read = std::from_chars(text.data(), text.data() + text.size(), number);
  if (read.ec == std::errc() && read.ptr == text.data() + text.size()) return true;
  number = 0;
  return false;
}

}  // namespace

TableBase::TableBase(std::string name) : name_(std::move(name)) { registry()[name_] = this; }

TableBase* TableBase::find(std::string_view name) {
  const auto found = registry().find(name);
  return found == registry().end() ? nullptr : found->second;
}

void TableBase::load() {
  const auto text = engine::files().read("config/" + name_ + ".csv");
  if (!text) throw engine::Error("the table " + name_ + " has no file");
  read(*text);
  loaded_ = true;
}

bool TableBase::readCell(std::string_view text, std::int64_t& cell) { return readNumber(text, cell); }

bool TableBase::readCell(std::string_view text, double& cell) { return readNumber(text, cell); }

bool TableBase::readCell(std::string_view text, std::string& cell) {
  cell = text;
  return true;
}

bool TableBase::readCell(std::string_view text, engine::Value& cell) {
  if (text.empty()) {
    cell = engine::Value::List();
    return true;
  }
  const auto literal = engine::readLiteral(text);
  cell = literal.value_or(engine::Value::List());
  return literal.has_value();
}

void TableBase::reportMissingRow(const std::string& key) const {
  engine::writeLog(engine::LogChannel::Release, name_ + "没有id：" + key);
}

void TableBase::reportCell(int line, const std::string& column, std::string_view text) const {
  engine::printRelease("%s, line %d, column %s: \"%s\" is not of the column's kind", name_, line, column,
                       std::string(text));
}

void TableBase::report(const std::string& problem) const { engine::printRelease("%s: %s", name_, problem); }

std::string fillPath(std::string_view pattern, const std::string& cell) {
  const std::size_t mark = pattern.find("%s");
  if (cell.empty() || mark == std::string_view::npos) return {};
  return std::string(pattern.substr(0, mark)) + cell + std::string(pattern.substr(mark + 2));
}
