/*
 * Parses "key,text" lines into a map and turns the escaped line breaks into real ones when a text
 * is fetched.
 */
#include "data/StringCfgCom.h"

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

StringCfgCom stringCfgCom;

bool StringCfgCom::load() {
  texts_.clear();
  // A missing file counts as empty, so load then returns true without texts.
  const std::string file = engine::files().read("lang/Lang.txt").value_or("");
  int number = 0;
  // Runs of line breaks are skipped, so blank lines are neither errors nor counted.
  for (std::size_t start = file.find_first_not_of("\r\n"); start != std::string::npos;) {
    const std::size_t end = std::min(file.find_first_of("\r\n", start), file.size());
    const std::string line = file.substr(start, end - start);
    const std::size_t comma = line.find(',');
    ++number;
    if (comma == std::string::npos) {
      engine::printError("Lang.txt Format Error at line = %d", number);
      return false;
    }
    // The first comma splits, so texts may contain commas; a repeated key keeps its last text.
    texts_.insert_or_assign(line.substr(0, comma), line.substr(comma + 1));
    start = file.find_first_not_of("\r\n", end);
  }
  return true;
}

std::string StringCfgCom::content(std::string_view key) const {
  const auto found = texts_.find(key);
  if (found == texts_.end()) return {};
  std::string text = found->second;
  for (std::size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at)) {
    text[at] = '\n';
    text[at + 1] = '\r';
  }
  return text;
}
