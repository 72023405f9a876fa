// Makes the typed class of a data table from the first two lines of its file:
//
//     TableGenerator res/config/SoundConfig.csv build/generated/config/SoundConfig
//
// writes SoundConfig.h and SoundConfig.cpp. The kinds of columns stand in res/config/README.md.

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <sstream>

#include "data/tables/TableFile.h"

namespace {

struct Column {
  std::string name;
  std::string type;
  std::string accessor;  // what it returns and how
};

const std::map<std::string, std::string, std::less<>> kTypes{
    {"int", "std::int64_t"},
    {"real", "double"},
    {"text", "std::string"},
    {"color", "std::optional<engine::Color>"},
    {"ints", "std::vector<std::int64_t>"},
    {"texts", "std::vector<std::string>"},
    {"pairs", "std::vector<Pair>"},
    {"triples", "std::vector<Triple>"},
    {"jumps", "std::vector<Jump>"},
    {"any", "engine::Value"},
};

/// `kind` is the column's second line: a kind, and perhaps the tables that it refers to.
Column columnOf(const std::string& name, std::string_view kind) {
  kind = kind.substr(0, kind.find(' '));
  if (const auto type = kTypes.find(kind); type != kTypes.end()) {
    return {name, type->second,
            fmt::format("const {}& {}(const Key& key) const {{ return rowOf(key).{}; }}", type->second, name,
                        name)};
  }
  const std::size_t mark = kind.find("%s");
  if (!kind.starts_with("path:") || mark == std::string::npos) {
    throw std::runtime_error(fmt::format("the column {} is of no known kind: {}", name, kind));
  }
  return {
      name, "std::string",
      fmt::format("std::string {}(const Key& key) const {{ return pathOf(key, &Row::{}, \"{}\", \"{}\"); }}",
                  name, name, kind.substr(5, mark - 5), kind.substr(mark + 2))};
}

std::vector<Column> columnsOf(const TableFile& file) {
  const auto& names = file.getNames();
  const auto& kinds = file.getKinds();
  if (names.empty() || names.size() != kinds.size()) throw std::runtime_error("names and kinds don't match");
  std::vector<Column> columns;
  for (std::size_t i = 0; i < names.size(); ++i) {
    if (kinds[i] != "note") columns.push_back(columnOf(names[i], kinds[i]));
  }
  return columns;
}

/// The class of a table. What is made of a table that is extended by hand is only the base class of that
/// work.
struct TableClass {
  std::string table;
  std::string file;
  std::vector<Column> columns;

  bool isExtended() const { return file != table; }
  std::string name() const { return isExtended() ? file : table + "Table"; }
};

std::string headerOf(const TableClass& made) {
  std::string cells;
  std::string accessors;
  for (const Column& column : made.columns) {
    cells += fmt::format("  {} {}{{}};\n", column.type, column.name);
    accessors += fmt::format("  {}\n", column.accessor);
  }
  return fmt::format(R"(// Made from res/config/{0}.csv.
#pragma once

#include "data/tables/Table.h"

struct {0}Row {{
{1}}};

class {2} : public Table<{0}Row, {3}> {{
 public:
  {2}();

{4}}};
)",
                     made.table, cells, made.name(), made.columns.front().type, accessors) +
         (made.isExtended() ? "" : fmt::format("\nextern {0}Table {0};\n", made.table));
}

std::string sourceOf(const TableClass& made) {
  std::string columns;
  for (const Column& column : made.columns) columns += fmt::format("{{\"{0}\", &Row::{0}}}, ", column.name);
  return fmt::format(R"(#include "config/{0}.h"

{1}::{1}() : Table("{0}", &Row::{2}, {{{3}}}) {{}}

{0}Table {0};
)",
                     made.table, made.name(), made.columns.front().name, columns);
}

/// Rows change more often than columns: what stays the same isn't touched, so nothing is compiled again.
void write(const std::string& path, const std::string& text) {
  std::ifstream old(path, std::ios::binary);
  std::stringstream content;
  content << old.rdbuf();
  if (old && content.str() == text) return;
  std::ofstream(path, std::ios::binary) << text;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::cerr << "usage: TableGenerator TABLE.csv OUTPUT\n";
    return 2;
  }
  const std::filesystem::path input = arguments[1];
  const std::filesystem::path output = arguments[2];
  std::stringstream text;
  text << std::ifstream(input, std::ios::binary).rdbuf();
  try {
    const TableClass made{input.stem(), output.stem(), columnsOf(TableFile(text.str()))};
    write(output.string() + ".h", headerOf(made));
    write(output.string() + ".cpp", sourceOf(made));
  } catch (const std::exception& error) {
    std::cerr << input.string() << ": " << error.what() << "\n";
    return 1;
  }
  return 0;
}
