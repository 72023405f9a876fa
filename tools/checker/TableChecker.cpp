// Names every mistake in the data tables by table, row and column:
//
//     TableChecker res [FILE...]
//
// What it knows of a table stands in the table's header (res/config/README.md). Tables that are named after
// the folder narrow the list to their own mistakes.

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "Keys.h"
#include "Names.h"
#include "Progress.h"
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

void print(const std::vector<Finding>& errors, std::size_t mostOfFile) {
  std::map<std::string, std::size_t> counts;
  for (const Finding& error : errors) {
    if (++counts[error.file] <= mostOfFile) fmt::print("{}:{}: {}\n", error.file, error.line, error.text);
  }
  for (const auto& [file, count] : counts) {
    if (count > mostOfFile) fmt::print("{}: {} more errors\n", file, count - mostOfFile);
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    fmt::print(stderr, "usage: TableChecker res [FILE...]\n");
    return 2;
  }
  const std::vector<std::string> wanted(arguments + 2, arguments + count);
  Findings findings;
  const Sheets sheets = readSheets(std::filesystem::path(arguments[1]) / "config", findings);
  checkKeys(sheets, findings);
  checkReferences(sheets, findings);
  checkProgress(sheets, findings);
  const auto isWanted = [&](const std::string& file) {
    return std::find(wanted.begin(), wanted.end(), file) != wanted.end();
  };
  checkNames(arguments[1], sheets, isWanted("Lang"), findings);

  std::erase_if(findings.errors, [&](const Finding& error) {
    return !wanted.empty() && !isWanted(std::filesystem::path(error.file).stem());
  });
  std::sort(findings.errors.begin(), findings.errors.end());
  print(findings.errors, wanted.empty() ? 10 : findings.errors.size());
  for (const std::string& note : findings.notes) fmt::print("{}\n", note);
  for (const auto& [table, references] : findings.missingTables)
    fmt::print("{} doesn't exist yet: {} references\n", table, references);
  fmt::print("{} tables, {} errors\n", sheets.size(), findings.errors.size());
  return findings.errors.empty() ? 0 : 1;
}
