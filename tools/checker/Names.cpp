/*
 * Looks for keys that tables, layouts and source code name but that nothing answers to, and for
 * texts that nobody names. The texts are read into one map first. The checks then look keys up in
 * it, report those that are missing as errors and mark those they find as used. What is still
 * unmarked at the end becomes a hint, so that search has to come last.
 */
#include "Names.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <pugixml.hpp>
#include <sstream>

#include "SourceCalls.h"

namespace fs = std::filesystem;

namespace {

std::string readFile(const fs::path& path) {
  std::stringstream text;
  text << std::ifstream(path, std::ios::binary).rdbuf();
  return text.str();
}

/// Functions whose first argument is a key, and where it stands.
const std::map<std::string_view, std::string_view> kFunctions{
    {"content", "Lang"},
    {"contentfmt", "Lang"},
    {"toast", "Lang"},
    {"playSoundByConfig", "SoundConfig"},
};

/// How many arguments a printf template takes.
int countPlaceholders(std::string_view text) {
  int count = 0;
  for (std::size_t at = text.find('%'); at != std::string_view::npos; at = text.find('%', at + 1)) {
    if (text.substr(at + 1).starts_with('%')) {
      // Steps over the second sign of "%%", which would otherwise count as a placeholder: "%d%%"
      // takes one argument, not two.
      ++at;
    } else {
      ++count;
    }
  }
  return count;
}

class NameCheck {
 public:
  NameCheck(const Sheets& sheets, Findings& findings) : sheets_(sheets), findings_(findings) {}

  void readTexts(const fs::path& file) {
    std::ifstream lines(file);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
      ++number;
      if (line.empty()) continue;
      // Only the first comma parts key and text, so a text may have commas of its own.
      const std::size_t comma = line.find(',');
      if (comma == std::string::npos) {
        report("Lang.txt", number, "no comma behind the key");
      } else if (!texts_.emplace(line.substr(0, comma), Text{line.substr(comma + 1), number}).second) {
        // The first of two equal keys keeps its text. The later line is the one that is reported.
        report("Lang.txt", number, line.substr(0, comma) + " stands there twice");
      }
    }
  }

  void checkTables() {
    for (const auto& [name, sheet] : sheets_) {
      for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
        if (!sheet.getColumns()[i].text.empty()) checkColumn(sheet, i);
      }
    }
  }

  void checkCode(const fs::path& folder) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      if (entry.path().extension() != ".cpp" && entry.path().extension() != ".h") continue;
      const std::string code = readFile(entry.path());
      for (const SourceCall& call : findSourceCalls(code)) checkCall(entry.path(), call);
      // Unlike the calls above, a string that matches no key is no mistake here, for code is full
      // of other strings. It can only mark texts as used.
      for (const std::string_view text : findSourceTexts(code)) useAll(text);
    }
  }

  void checkLayouts(const fs::path& folder) {
    for (const auto& entry : fs::recursive_directory_iterator(folder)) {
      pugi::xml_document layout;
      if (entry.path().extension() == ".xml" && layout.load_file(entry.path().c_str()))
        checkWidget(entry.path(), layout);
    }
  }

  void findUnused() {
    for (const auto& [key, text] : texts_) {
      if (!text.isUsed) findings_.hints.push_back({"Lang.txt", text.line, key + " is unused"});
    }
  }

 private:
  struct Text {
    std::string text;
    int line = 0;
    bool isUsed = false;
  };

  void report(const std::string& file, int line, std::string text) {
    findings_.errors.push_back({file, line, std::move(text)});
  }

  // Marks the text as used, too. Null when there is no such key.
  Text* use(std::string_view key) {
    const auto text = texts_.find(key);
    if (text == texts_.end()) return nullptr;
    text->second.isUsed = true;
    return &text->second;
  }

  /// Keys also stand in code away from where they are looked up, whole or as the beginning of several, such
  /// as "race_" and "race_%d".
  void useAll(std::string_view text) {
    const std::string_view begin = text.substr(0, text.find('%'));
    // Without a line in it, a text counts only as a whole key. Otherwise a short word would mark
    // all that begin with it, and an empty one every text there is.
    if (begin.find('_') == std::string_view::npos) {
      use(begin);
      return;
    }
    // The map is sorted, so keys with the same beginning stand next to each other and the first
    // that differs ends the search. "race_%d" marks "race_1" and "race_2" alike.
    for (auto key = texts_.lower_bound(begin); key != texts_.end() && key->first.starts_with(begin); ++key)
      key->second.isUsed = true;
  }

  void checkColumn(const Sheet& sheet, std::size_t index) {
    const std::string& pattern = sheet.getColumns()[index].text;
    // Without "%s" the mark is the end of the pattern, and the value is appended: "item_%s" and
    // "item_" both make "item_12" of 12.
    const std::size_t mark = std::min(pattern.find("%s"), pattern.size());
    for (const Sheet::Row& row : sheet.getRows()) {
      const engine::Value& cell = row.cells[index];
      const auto check = [&](const engine::Value& part) {
        // Zero and empty cells name no text.
        if (part.isNumber() ? part.toInt() == 0 : part.toText().empty()) return;
        std::string key(pattern);
        key.replace(mark, 2, part.print());
        if (!use(key)) sheet.report(findings_, row, sheet.getColumns()[index], "no text has the key " + key);
      };
      if (!cell.isList()) check(cell);
      for (const engine::Value& part : cell.items()) check(part);
    }
  }

  // The name of the function decides first, then an object whose name ends with "Config", which is
  // taken for the table itself. Calls of `find` on a table aren't checked. Nor are beginnings of
  // row keys, as the rest of the key isn't known here.
  void checkCall(const fs::path& file, const SourceCall& call) {
    std::string_view target;
    if (const auto function = kFunctions.find(call.function); function != kFunctions.end()) {
      target = function->second;
    } else if (call.object.ends_with("Config") && call.function != "find") {
      target = call.object;
    }
    if (target == "Lang") {
      checkText(file, call);
    } else if (const auto sheet = sheets_.find(target); sheet != sheets_.end() && !call.isPrefix) {
      if (!sheet->second.hasKey(std::string(call.key)))
        report(file, call.line, fmt::format("{} has no row {}", target, call.key));
    }
  }

  void checkText(const fs::path& file, const SourceCall& call) {
    bool found = false;
    // A whole key matches one text at most, and the next round breaks off. A prefix goes through
    // all texts that begin with it, and each must take as many arguments as the call has.
    for (auto text = texts_.lower_bound(call.key); text != texts_.end(); ++text) {
      if (call.isPrefix ? !text->first.starts_with(call.key) : text->first != call.key) break;
      text->second.isUsed = found = true;
      const int places = countPlaceholders(text->second.text);
      // Only contentfmt fills in placeholders as far as this check goes: "%s has %d" with one
      // argument is reported, while other functions may name a text with any number of them.
      if (call.function != "contentfmt" || places == call.arguments) continue;
      report(file, call.line,
             fmt::format("{} arguments for \"{}\", which takes {}", call.arguments, text->first, places));
    }
    if (!found)
      report(file, call.line, fmt::format("no text has the key {}{}", call.key, call.isPrefix ? "…" : ""));
  }

  void checkWidget(const fs::path& file, const pugi::xml_node& widget) {
    for (const pugi::xml_attribute& attribute : widget.attributes()) {
      const std::string_view name = attribute.name();
      const std::string value = attribute.value();
      // A brace begins a parameter, so the full value isn't known here. "title_{id}" marks all
      // keys that begin with "title_" but is never reported as missing.
      const bool isWhole = value.find('{') == std::string::npos;
      useAll(
          std::string_view(value).substr(0, value.find('{')));  // parameters of a fragment may be keys, too
      if ((name == "key" || name.ends_with("Key")) && !value.empty() && isWhole && !texts_.contains(value))
        report(file, 1, "no text has the key " + value);
      if (name == "user" && isWhole) checkEffects(file, value);
    }
    for (const pugi::xml_node& child : widget.children()) checkWidget(file, child);
  }

  /// Small letters begin the names of effects, all other tags have capitals or lines.
  void checkEffects(const fs::path& file, const std::string& tags) {
    const auto effects = sheets_.find("EffMgrConfig");
    std::istringstream words(tags);
    // Without the table there is nothing to compare with, and no tag is checked. Words read this
    // way are never empty, so front() is there.
    for (std::string tag; effects != sheets_.end() && words >> tag;) {
      // The cast is needed because islower is undefined for negative values, which the bytes of
      // other scripts can be as plain char.
      if (std::islower(static_cast<unsigned char>(tag.front())) && !effects->second.hasKey(tag))
        report(file, 1, "EffMgrConfig has no row " + tag);
    }
  }

  const Sheets& sheets_;
  Findings& findings_;
  // std::less<> lets string views be looked up without making strings of them. useAll and
  // checkText also rely on the order of the keys.
  std::map<std::string, Text, std::less<>> texts_;
};

}  // namespace

void checkNames(const fs::path& resources, const Sheets& sheets, Findings& findings) {
  NameCheck check(sheets, findings);
  check.readTexts(resources / "lang/Lang.txt");
  check.checkTables();
  if (fs::exists(resources / "ui")) check.checkLayouts(resources / "ui");
  const fs::path code = resources.parent_path() / "src";
  // Unused texts are looked for only when the code has been read. Without it, each text that only
  // code names would be called unused.
  if (fs::exists(code)) {
    check.checkCode(code);
    check.findUnused();
  }
}
