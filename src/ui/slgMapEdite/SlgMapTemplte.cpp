/*
 * Turns the text of the templates' Lua file into a map of templates by id, and back again. Reading
 * cuts the text at each "M[" that begins a line and hands the literal behind the equals sign to
 * templateOf. Writing produces the layout that reading relies on, so the two must be changed
 * together. The last two functions stand apart: one finds the tile of a map coordinate, the other
 * swaps a file for a new one.
 */
#include "ui/slgMapEdite/SlgMapTemplte.h"

#include <fmt/format.h>

#include <cmath>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Literal.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "types/SlgType.h"

using engine::Value;

namespace {

// The highest key that writeMapTempltes lets through: 10 * 1000 + 10 = 10010.
constexpr int kLastTile = SlgMapTemplte::kTiles * 1000 + SlgMapTemplte::kTiles;

SlgMapTemplte templateOf(const Value& record) {
  SlgMapTemplte read{.id = record["id"].toInt<int>()};
  for (const auto& [tile, flag] : record["block"].fields()) {
    read.block[Value(tile).toNumber().toInt<int>()] = flag.toInt<int>();
  }
  for (const Value& element : record["element"].items()) {
    read.element.push_back({{.element_id = element["element_id"].toInt<int>(),
                             .posX = static_cast<float>(element["posX"].toReal()),
                             .posY = static_cast<float>(element["posY"].toReal())},
                            element["guid"].toInt<int>()});
  }
  return read;
}

}  // namespace

SlgMapTempltes readMapTempltes(std::string_view text) {
  constexpr std::string_view kNext = "\nM[";
  if (!text.ends_with("\nreturn M")) throw engine::Error("The file of the map's templates is cut off");
  text.remove_suffix(std::string_view("\nreturn M").size());
  SlgMapTempltes templates;
  for (std::size_t start = text.find(kNext); start != std::string_view::npos;) {
    // Searching from one further on keeps it from finding this entry again. After the last entry
    // end is npos, and substr then takes what is left.
    const std::size_t end = text.find(kNext, start + 1);
    const std::string_view entry = text.substr(start, end - start);
    const auto record = engine::readLiteral(entry.substr(entry.find('=') + 1));
    if (!record)
      throw engine::Error(fmt::format("No template of the map: {}", entry.substr(1, entry.find('='))));
    SlgMapTemplte read = templateOf(*record);
    templates[read.id] = std::move(read);
    start = end;
  }
  return templates;
}

std::string writeMapTempltes(const SlgMapTempltes& templates) {
  std::string text = "local M = {}\n";
  for (const auto& [id, each] : templates) {
    text += fmt::format("M[{0}] = \n    {{\n        id = {0},\n        block = {{", id);
    for (const auto& [tile, flag] : each.block) {
      if (flag != 0 && tile <= kLastTile) text += fmt::format("[{}] = {},", tile, flag);
    }
    text += "},\n        element = {\n";
    for (std::size_t i = 0; i < each.element.size(); ++i) {
      const SlgMapTemplte::Element& element = each.element[i];
      // A guid of 0 gives way to the place in the list, counted from 1, so the third element gets
      // 3. Places keep two decimals.
      text += fmt::format("            {{guid = {},element_id = {}, posX = {:.2f}, posY = {:.2f}}},\n",
                          element.guid ? element.guid : static_cast<int>(i) + 1, element.element_id,
                          element.posX, element.posY);
    }
    text += "        },\n    }\n";
  }
  // No line break may follow, since readMapTempltes demands that the text end with exactly this.
  return text + "return M";
}

int tileOfMapPos(double position) {
  const double tile = std::floor(position / SlgMapGridLen);
  // At 10 pixels past the anchor of tile 3 the answer is 3, at 11 it is 4.
  return static_cast<int>(tile) + (position - tile * SlgMapGridLen > 10 ? 1 : 0);
}

bool replaceMapFile(const std::string& path, const std::string& text) {
  engine::Files& files = engine::files();
  const std::string fresh = path + ".new";
  // The rename comes last, so the old file is untouched until the new text has been read back and
  // compared.
  if (files.write(fresh, text) && files.read(fresh) == text && files.rename(fresh, path)) return true;
  engine::printRelease("The world map's data couldn't be written to %s", path);
  files.remove(fresh);
  return false;
}
