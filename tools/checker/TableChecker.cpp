// Names every mistake in the data tables by table, row and column:
//
//     TableChecker res [TABLE...]
//
// What it knows of a table stands in the table's header (res/config/README.md). Tables that are named after
// the folder narrow the list to their own mistakes.

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "References.h"

namespace {

Sheets readSheets(const std::filesystem::path& folder, Findings& findings) {
  Sheets sheets;
  for (const auto& file : std::filesystem::directory_iterator(folder)) {
    if (file.path().extension() != ".csv") continue;
    std::stringstream text;
    text << std::ifstream(file.path(), std::ios::binary).rdbuf();
    const std::string name = file.path().stem();
    sheets.emplace(name, Sheet(name, text.str(), findings));
  }
  return sheets;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    fmt::print(stderr, "usage: TableChecker res [TABLE...]\n");
    return 2;
  }
  const std::vector<std::string> wanted(arguments + 2, arguments + count);
  Findings findings;
  const Sheets sheets = readSheets(std::filesystem::path(arguments[1]) / "config", findings);
  checkReferences(sheets, findings);

  std::erase_if(findings.errors, [&](const Finding& error) {
    return !wanted.empty() && std::find(wanted.begin(), wanted.end(), error.table) == wanted.end();
  });
  std::sort(findings.errors.begin(), findings.errors.end());
  for (const Finding& error : findings.errors)
    fmt::print("{}.csv:{}: {}\n", error.table, error.line, error.text);
  for (const auto& [table, references] : findings.missingTables)
    fmt::print("{} doesn't exist yet: {} references\n", table, references);
  fmt::print("{} tables, {} errors\n", sheets.size(), findings.errors.size());
  return findings.errors.empty() ? 0 : 1;
}
