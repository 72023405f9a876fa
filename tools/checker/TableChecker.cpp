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
#include "Pictures.h"
#include "Prices.h"
#include "Progress.h"
#include "Reach.h"
#include "References.h"
#include "Timelines.h"
#include "Ways.h"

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

void print(const std::vector<Finding>& findings, std::size_t mostOfFile) {
  std::map<std::string, std::size_t> counts;
  for (const Finding& each : findings) {
    if (++counts[each.file] <= mostOfFile) fmt::print("{}:{}: {}\n", each.file, each.line, each.text);
  }
  for (const auto& [file, count] : counts) {
    if (count > mostOfFile) fmt::print("{}: {} more\n", file, count - mostOfFile);
  }
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    fmt::print(stderr, "usage: TableChecker res [FILE...]\n");
    return 2;
  }
  const std::filesystem::path resources = arguments[1];
  const std::set<std::string> files(arguments + 2, arguments + count);
  Findings findings;
  const Sheets sheets = readSheets(resources / "config", findings);
  checkKeys(sheets, findings);
  checkReferences(sheets, findings);
  checkChoices(sheets, findings);
  checkProgress(sheets, findings);
  checkPrices(sheets, findings);
  checkReach(sheets, findings);
  checkWays(sheets, findings);
  checkNames(resources, sheets, findings);
  // The build puts what it has drawn beside its programs.
  const std::filesystem::path drawn = std::filesystem::absolute(arguments[0]).parent_path() / "res";
  checkPictures(resources, drawn, sheets, findings);
  checkTimelines(resources, drawn, sheets, findings);

  for (std::vector<Finding>* list : {&findings.errors, &findings.hints}) {
    std::erase_if(*list, [&](const Finding& each) {
      return !files.empty() && !files.contains(std::filesystem::path(each.file).stem());
    });
    std::sort(list->begin(), list->end());
  }
  print(findings.errors, files.empty() ? 10 : findings.errors.size());
  if (!files.empty()) print(findings.hints, findings.hints.size());
  fmt::print("{} tables, {} errors, {} hints\n", sheets.size(), findings.errors.size(),
             findings.hints.size());
  return findings.errors.empty() ? 0 : 1;
}
