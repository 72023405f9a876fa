/*
 * Looks for two kinds of dead ends: items that no award column names, and achievements whose
 * target is above the number of rows they could count. Each check ends quietly when the table it
 * is about isn't loaded.
 */
#include "Reach.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

void checkItems(const Sheets& sheets, Findings& findings) {
  const auto items = sheets.find("ItemConfig");
  if (items == sheets.end()) return;
  std::set<std::string> given;
  for (const auto& [name, sheet] : sheets) {
    for (std::size_t i = 0; i < sheet.getColumns().size(); ++i) {
      const Sheet::Column& column = sheet.getColumns()[i];
      if (!column.isAward()) continue;
      for (const Sheet::Row& row : sheet.getRows()) {
        for (const Reference& reference : referencesOf(column, row.cells[i])) {
          // Keys are compared as printed text, the same form that print gives for the key cell of
          // an item below.
          if (reference.table == "ItemConfig") given.insert(reference.key);
        }
      }
    }
  }
  for (const Sheet::Row& row : items->second.getRows()) {
    if (!given.contains(row.cells[0].print()))
      items->second.report(findings, row, items->second.getColumns()[0], "nothing gives this item");
  }
}

/// Whatever a line of achievements counts, there are only so many rows of it.
struct Stock {
  int line;  // the column `name`
  const char* table;
  // Null when every row of the table counts.
  const char* column = nullptr;  // only the rows count that have this value there
  int value = 0;
  bool isOfLevels = false;  // whose keys end in the level, from 0 on
};
constexpr Stock kStocks[] = {
    {3, "DungeonConfig", "type", 1},
    {5, "BaseAttendantConfig", "can_recruit", 1},
    {9, "BaseTalismanConfig"},
    {11, "SlgTechLvConfig", "type", 1, true},
    {12, "SlgTechLvConfig", "type", 2, true},
    {21, "TsMonsterDupConfig"},
    {22, "MkMonsterDupConfig"},
    {24, "EliteDupConfig"},
};

std::int64_t countOf(const Stock& stock, const Sheet& sheet) {
  // If the table lacks the column, the filter is dropped and its rows count whatever their value.
  const auto column = stock.column ? sheet.findColumn(stock.column) : std::nullopt;
  return std::ranges::count_if(sheet.getRows(), [&](const Sheet::Row& row) {
    // Level 0 is where everybody starts, so it isn't counted: of the keys 300, 301 and 302 only
    // two count.
    const bool isLevel = !stock.isOfLevels || row.cells[0].toInt() % 100 != 0;
    return isLevel && (!column || row.cells[*column].toInt() == stock.value);
  });
}

void checkAchievements(const Sheets& sheets, Findings& findings) {
  const auto found = sheets.find("TaskAchConfig");
  if (found == sheets.end()) return;
  const Sheet& achievements = found->second;
  const auto line = achievements.findColumn("name");
  const auto target = achievements.findColumn("value");
  if (!line || !target) return;
  for (const Stock& stock : kStocks) {
    const auto table = sheets.find(stock.table);
    if (table == sheets.end()) continue;
    const std::int64_t most = countOf(stock, table->second);
    for (const Sheet::Row& row : achievements.getRows()) {
      // Asking for exactly as many as there are is fine: with 40 rows a target of 40 passes and 41
      // is reported. Only the first entry of the target cell is compared.
      if (row.cells[*line].toInt() != stock.line || row.cells[*target][0].toInt() <= most) continue;
      achievements.report(findings, row, achievements.getColumns()[*target],
                          fmt::format("{} has only {} of them", stock.table, most));
    }
  }
}

}  // namespace

void checkReach(const Sheets& sheets, Findings& findings) {
  checkItems(sheets, findings);
  checkAchievements(sheets, findings);
}
