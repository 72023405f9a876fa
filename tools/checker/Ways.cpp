/*
 * Compares where items claim to be had with what the tables of those places hold. checkWays first
 * gathers the item keys by system from kPlaces, then goes through ItemConfig and reports each way
 * whose system is known but gives neither the item nor one of its related tools. Keys are compared
 * as printed text.
 */
#include "Ways.h"

#include <fmt/format.h>

#include <algorithm>

namespace {

using Number = std::int64_t;

/// A place, as `GameSystemConfig` numbers it, and a table of what it gives. Of others the server alone knows.
struct Place {
  Number system;
  const char* table;
  const char* column = nullptr;  // only the rows count that have this value there
  Number value = 0;
};
// Places with the same number add up: an item on any of the five pages of system 39 counts as
// given by 39.
constexpr Place kPlaces[] = {
    {39, "ShopConfig", "page", 1},   {39, "ShopConfig", "page", 2},   {39, "ShopConfig", "page", 4},
    {39, "ShopConfig", "page", 6},   {39, "ShopConfig", "page", 10},  // the shops that share a screen
    {1042, "ShopConfig", "page", 7}, {1043, "ShopConfig", "page", 8}, {50, "TaskDailyConfig"},
    {50, "TaskActiveAwardConfig"},   {65, "TsMonsterDupConfig"},      {66, "DungeonConfig", "type", 5},
    {92, "MkMonsterDupConfig"},      {94, "SteryShopConfig"},         {95, "SteryShopTalConfig"},
    {501, "ActivityLoginConfig"},
};

void addItems(const Place& place, const Sheet& sheet, std::set<std::string>& items) {
  // Without a filter every row counts, be it that the place names no column or that the table
  // doesn't have it.
  const auto filter = place.column ? sheet.findColumn(place.column) : std::nullopt;
  for (const Sheet::Row& row : sheet.getRows()) {
    if (filter && row.cells[*filter].toInt() != place.value) continue;
    for (std::size_t i = 0; i < row.cells.size(); ++i) {
      // An item that stands only in a column marked "needs" doesn't count as given.
      if (sheet.getColumns()[i].has("needs")) continue;
      for (const Reference& reference : referencesOf(sheet.getColumns()[i], row.cells[i])) {
        if (reference.table == "ItemConfig") items.insert(reference.key);
      }
    }
  }
}

}  // namespace

void checkWays(const Sheets& sheets, Findings& findings) {
  std::map<Number, std::set<std::string>> given;  // by place
  for (const Place& place : kPlaces) {
    const auto sheet = sheets.find(place.table);
    // The entry comes into being as soon as the table is found, even if it gives no items. A
    // system with an empty set is thus still judged, one without an entry is passed over below.
    if (sheet != sheets.end()) addItems(place, sheet->second, given[place.system]);
  }
  const auto found = sheets.find("ItemConfig");
  if (found == sheets.end()) return;
  const Sheet& items = found->second;
  const auto ways = items.findColumn("gain_type");
  const auto related = items.findColumn("related_tool");
  if (!ways || !related) return;
  for (const Sheet::Row& row : items.getRows()) {
    // A copy, since the item itself joins the list. If item 7 is related to 3, a way holds when
    // its system gives either 3 or 7.
    std::vector<engine::Value> things = row.cells[*related].items();  // which become this one
    things.push_back(row.cells.front());
    for (const engine::Value& way : row.cells[*ways].items()) {
      const auto place = given.find(way[0].toInt());
      if (place == given.end()) continue;
      const auto isGiven = [&place](const engine::Value& thing) {
        return place->second.contains(thing.print());
      };
      if (std::ranges::any_of(things, isGiven)) continue;
      items.report(findings, row, items.getColumns()[*ways],
                   fmt::format("system {} doesn't give it", way[0].print()));
    }
  }
}
