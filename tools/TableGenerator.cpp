// Makes the typed header of a data table from the first two lines of its file:
//
//     TableGenerator res/config/SoundConfig.csv build/generated/config/SoundConfig.h
//
// Kinds of columns: int, real, text; list, triples and any, written as literals; color, a list {r, g, b};
// path:PATTERN, a file name that the accessor gives as a path. A word after the kind names the table that the
// cells refer to.

#include <fmt/format.h>

#include <fstream>
#include <iostream>
#include <sstream>

#include "data/tables/TableFile.h"

namespace {

struct ColumnText {
  std::string name;
  std::string type;      // of the raw cell
  std::string accessor;  // type and body of the accessor
};

ColumnText columnOf(const std::string& name, const std::string& kindWithReference) {
  const std::string kind = kindWithReference.substr(0, kindWithReference.find(' '));
  const auto plain = [&](const std::string& type) {
    return fmt::format("const {}& {}(const Key& key) const {{ return cellOf(key, &Row::{}); }}", type, name,
                       name);
  };
  if (kind == "int") return {name, "std::int64_t", plain("std::int64_t")};
  if (kind == "real") return {name, "double", plain("double")};
  if (kind == "text") return {name, "std::string", plain("std::string")};
  if (kind == "list" || kind == "triples" || kind == "any")
    return {name, "engine::Value", plain("engine::Value")};
  if (kind == "color") {
    return {name, "engine::Value",
            fmt::format("std::optional<engine::Color> {}(const Key& key) const "
                        "{{ return colorOf(cellOf(key, &Row::{})); }}",
                        name, name)};
  }
  if (kind.starts_with("path:")) {
    return {name, "std::string",
            fmt::format("std::string {}(const Key& key) const {{ return pathOf(key, &Row::{}, \"{}\"); }}",
                        name, name, kind.substr(5))};
  }
  throw std::runtime_error("the column " + name + " has no kind that there is: " + kind);
}

std::string headerOf(const std::string& table, const TableFile& file) {
  std::string fields;
  std::string columns;
  std::string accessors;
  std::string key;
  for (std::size_t i = 0; i < file.getNames().size(); ++i) {
    const ColumnText column =
        columnOf(file.getNames()[i], i < file.getKinds().size() ? file.getKinds()[i] : "");
    if (i == 0) key = column.type;
    fields += fmt::format("    {} {}{{}};\n", column.type, column.name);
    columns += fmt::format("{{\"{}\", &Row::{}}}, ", column.name, column.name);
    accessors += "  " + column.accessor + "\n";
  }
  return fmt::format(R"(// Made from res/config/{0}.csv. Don't edit.
#pragma once

#include <optional>

#include "data/tables/ColorCell.h"
#include "data/tables/Table.h"

struct {0}Row {{
{1}}};

class {0}Table : public Table<{0}Row, {2}> {{
 public:
  using Row = {0}Row;
  using Key = {2};

  {0}Table() : Table("{0}", {{{3}}}) {{}}

{4}}};
)",
                     table, fields, key, columns, accessors);
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) {
    std::cerr << "usage: TableGenerator TABLE.csv HEADER.h (plain|extended)\n";
    return 2;
  }
  const std::string path = arguments[1];
  std::ifstream input(path, std::ios::binary);
  std::stringstream text;
  text << input.rdbuf();
  const std::string content = text.str();
  const std::size_t start = path.rfind('/') + 1;
  const std::string table = path.substr(start, path.rfind('.') - start);
  try {
    std::string header = headerOf(table, TableFile(content));
    // An extended table has a class of its own in src/config/, which declares the object.
    if (std::string(arguments[3]) == "plain") header += fmt::format("\ninline {0}Table {0};\n", table);
    std::ofstream(arguments[2], std::ios::binary) << header;
  } catch (const std::exception& error) {
    std::cerr << path << ": " << error.what() << "\n";
    return 1;
  }
  return 0;
}
