/*
 * Gathers the pictures that tables name into one map by path, with what is known of each. The list
 * is read before the tables, and tables only fill in what is still blank, so a look from the list
 * wins. The folder's files come in no fixed order, so between two tables that tell different
 * things of a picture it isn't settled which one is heard.
 */
#include "Album.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <optional>

#include "KitFiles.h"
#include "data/tables/TableFile.h"

namespace {

int toNumber(std::string_view text) {
  // Stays 0 when the text doesn't begin with a number, which readTable takes for unknown.
  int number = 0;
  std::from_chars(text.data(), text.data() + text.size(), number);
  return number;
}

/// The path that a cell names; empty for none.
std::string pictureOf(std::string_view kind, std::string_view cell) {
  if (cell.empty() || cell == "0") return {};
  // The cell takes the place of "%s": "path:a/%s.png" with 7 gives "a/7.png". A kind of this form
  // must contain "%s", or replace throws.
  if (kind.starts_with("path:") && kind.ends_with(".png")) {
    std::string path(kind.substr(5));
    return path.replace(path.find("%s"), 2, cell);
  }
  const bool isWhole = kind == "text" && (cell.starts_with("gameres/") || cell.starts_with("battle/"));
  return isWhole && cell.ends_with(".png") ? std::string(cell) : std::string();
}

}  // namespace

Album::Album(const std::string& list, const std::string& tableFolder) {
  readList(list);
  for (const auto& file : std::filesystem::directory_iterator(tableFolder)) {
    if (file.path().extension() == ".csv") readTable(file.path());
  }
}

void Album::readList(const std::string& path) {
  const std::string text = readInput(path);
  TableFile table(text);
  std::vector<std::string_view> cells;
  while (table.nextRow(cells)) orders_[std::string(cells.at(0))].look = cells.at(1);
}

void Album::readTable(const std::string& path) {
  const std::string text = readInput(path);
  TableFile table(text);
  const auto& kinds = table.getKinds();
  const auto find = [&table](auto fits) -> std::optional<std::size_t> {
    const auto& names = table.getNames();
    const auto found = std::find_if(names.begin(), names.end(), fits);
    if (found == names.end()) return std::nullopt;
    return static_cast<std::size_t>(found - names.begin());
  };
  const auto look = find([](const std::string& name) { return name == "look"; });
  // "sName" is asked for by itself because its capital N keeps it from ending with "name". The
  // first column that fits is taken.
  const auto title = find([](const std::string& name) { return name.ends_with("name") || name == "sName"; });
  const auto quality = find([](const std::string& name) { return name == "quality" || name == "color"; });

  std::vector<std::string_view> cells;
  while (table.nextRow(cells)) {
    const auto get = [&cells](std::optional<std::size_t> column) {
      // A missing column and a row that is too short both give an empty text, so the fields below
      // stay blank.
      return column && *column < cells.size() ? cells[*column] : std::string_view();
    };
    for (std::size_t i = 0; i < std::min(cells.size(), kinds.size()); ++i) {
      const std::string picture = pictureOf(kinds[i], cells[i]);
      if (picture.empty()) continue;
      // Of several rows with one picture, the first that knows something says it.
      Order& order = orders_[picture];
      // Each field is filled by itself, so look and name may come from different rows.
      if (order.look.empty()) order.look = get(look);
      if (order.name.empty()) order.name = get(title);
      if (order.quality == 0) order.quality = toNumber(get(quality));
    }
  }
}
