/*
 * Reads the world map's Lua text line by line, without running it, and keeps block flags and
 * scenery in flat arrays by tile. The reader fills local arrays and returns a function that moves
 * them into the table, so the getters answer from the old data until that function is called. A
 * spare index behind the last tile stands for every key outside the map.
 */
#include "config/SlgWorldMapConfig.h"

#include <algorithm>
#include <charconv>
#include <numeric>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "types/SlgType.h"

SlgWorldMapConfigTable SlgWorldMapConfig;

namespace {

constexpr std::size_t kTiles = std::size_t{SlgMapGridCnt} * SlgMapGridCnt;
constexpr std::size_t kNoTile = kTiles;

std::size_t indexOf(int key) {
  const SlgGrid grid = convertKeyToGrid(key);
  if (!isSlgGrid(grid.x, grid.y)) return kNoTile;
  // Tiles run along y first: (1, 1) is 0, (1, 2) is 1 and (2, 1) is SlgMapGridCnt.
  return static_cast<std::size_t>(grid.x - 1) * SlgMapGridCnt + static_cast<std::size_t>(grid.y - 1);
}

/// Takes what a line is known to hold from its front.
class Line {
 public:
  explicit Line(std::string_view text) : rest_(text) {}

  bool take(std::string_view wanted) {
    // Nothing is taken on a mismatch, so the caller can try another form from the same place.
    if (!rest_.starts_with(wanted)) return false;
    rest_.remove_prefix(wanted.size());
    return true;
  }
  template <class Number>
  bool take(std::string_view before, Number& number) {
    // Once this matches, the text before the number is gone even if no number follows.
    if (!take(before)) return false;
    const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
    rest_.remove_prefix(static_cast<std::size_t>(end - rest_.data()));
    return error == std::errc();
  }

 private:
  std::string_view rest_;
};

}  // namespace

std::function<void()> SlgWorldMapConfigTable::readNewRows(std::string_view text) {
  // These must be the very last characters. The check comes first, so a partial file never
  // replaces the data in use.
  if (!text.ends_with("\nreturn M")) throw engine::Error("The data of the world map is cut off");
  struct Placed {
    std::size_t tile;
    SlgMapElement element;
  };
  std::vector<Placed> placed;
  std::vector<std::uint8_t> blocks(kTiles + 1);  // the last one takes what lies outside
  std::size_t tile = kNoTile;
  int number = 0;
  while (!text.empty()) {
    ++number;
    const std::size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    // The newline goes too; the minimum covers a last line that has none.
    text.remove_prefix(std::min(end + 1, text.size()));
    if (!line.starts_with(' ') || line == "    },") continue;

    int key = 0;
    if (Line entry(line); entry.take("    [", key)) {
      // Stays set for the scenery lines that follow, up to the next key.
      tile = indexOf(key);
      int flag = 0;
      // A brace opens a list of scenery; otherwise a number is the tile's block flag.
      if (entry.take("] = {")) continue;
      if (entry.take("] = ", flag)) {
        blocks[tile] = static_cast<std::uint8_t>(flag);
        continue;
      }
    }
    SlgMapElement element;
    if (Line entry(line); entry.take("        {element_id = ", element.element_id) &&
                          entry.take(", posX = ", element.posX) && entry.take(", posY = ", element.posY)) {
      // Scenery under a key outside the map is dropped without a log entry.
      if (tile != kNoTile) placed.push_back({tile, element});
      continue;
    }
    engine::printRelease("The world map's data, line %d makes no sense: %s", number, line);
  }

  // Keys outside the map wrote their flags here; clearing it makes getBlock answer 0 for them.
  blocks[kNoTile] = 0;
  // Stable, so that the scenery of one tile keeps the order of the file.
  std::stable_sort(placed.begin(), placed.end(),
                   [](const Placed& a, const Placed& b) { return a.tile < b.tile; });
  std::vector<SlgMapElement> elements;
  // Counts go one place behind their tile, and the running sum makes them starts. Two pieces on
  // tile 0 and one on tile 2 give 0, 2, 0, 1 and then 0, 2, 2, 3: tile 1 is empty, tile 2 runs
  // from 2 to 3. The extra places give the spare tile an end as well.
  std::vector<std::uint32_t> firstElements(kTiles + 2);
  for (const Placed& each : placed) {
    elements.push_back(each.element);
    ++firstElements[each.tile + 1];
  }
  std::partial_sum(firstElements.begin(), firstElements.end(), firstElements.begin());
  // Mutable, because the call moves the arrays out of the captures; it is good for one call.
  return [this, blocks = std::move(blocks), elements = std::move(elements),
          firstElements = std::move(firstElements)]() mutable {
    blocks_ = std::move(blocks);
    elements_ = std::move(elements);
    firstElements_ = std::move(firstElements);
  };
}

int SlgWorldMapConfigTable::getBlock(int key) const { return blocks_.empty() ? 0 : blocks_[indexOf(key)]; }

std::span<const SlgMapElement> SlgWorldMapConfigTable::getElement(int key) const {
  if (firstElements_.empty()) return {};
  const std::size_t tile = indexOf(key);
  // For the spare tile start and end are equal, so the span is empty.
  return std::span(elements_).subspan(firstElements_[tile], firstElements_[tile + 1] - firstElements_[tile]);
}
