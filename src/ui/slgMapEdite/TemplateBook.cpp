/*
 * Holds the templates in memory while they are edited. The constructor reads the file, find hands
 * out pointers into the book's own map, the free functions change a template through them, and
 * save writes the result; until then the disk knows nothing of the changes. The free functions
 * also tie scenery to blocked tiles: footprintOf works out which tiles an element covers,
 * dropElement blocks them and removeElement frees them.
 */
#include "ui/slgMapEdite/TemplateBook.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "config/SlgMapElementConfig.h"
#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/system/Files.h"
#include "types/SlgType.h"

using engine::Vec2;
using Element = SlgMapTemplte::Element;

namespace {

SlgGrid tileOf(const Element& element) {
  const auto within = [](float position) {
    // A place outside the template counts as the nearest edge tile: 0 becomes 1, and 12 becomes
    // 10.
    return std::clamp(tileOfMapPos(position), 1, SlgMapTemplte::kTiles);
  };
  return {within(element.posX), within(element.posY)};
}

bool isInTemplate(int x, int y) {
  return x >= 1 && x <= SlgMapTemplte::kTiles && y >= 1 && y <= SlgMapTemplte::kTiles;
}

}  // namespace

// --- the book ---

TemplateBook::TemplateBook() {
  const std::string found = engine::files().getFullPath(SlgMapTemplte::kFile);
  const auto text = engine::files().read(SlgMapTemplte::kFile);
  if (!text) throw engine::Error(std::string("There are no templates of the map: ") + SlgMapTemplte::kFile);
  // Developers' resources lead to the sources, which are meant.
  std::error_code error;
  const auto real = std::filesystem::canonical(found, error);
  path_ = error ? found : real.string();
  saved_ = *text;
  templates_ = readMapTempltes(saved_);
}

bool TemplateBook::save() {
  std::string text = writeMapTempltes(templates_);
  // saved_ is the text as last read or written, so an unchanged book costs no write.
  if (text == saved_) return true;
  if (!replaceMapFile(path_, text)) return false;
  saved_ = std::move(text);
  return true;
}

SlgMapTemplte* TemplateBook::find(int id) {
  const auto found = templates_.find(id);
  return found == templates_.end() ? nullptr : &found->second;
}

int TemplateBook::add() { return addAs({}); }

int TemplateBook::copy(int id) {
  const SlgMapTemplte* const original = find(id);
  // An unknown id gives an empty template.
  return addAs(original ? *original : SlgMapTemplte());
}

int TemplateBook::addAs(SlgMapTemplte made) {
  // The map is ordered by id, so its last key is the highest: after 1 and 4 comes 5, and gaps
  // stay.
  made.id = templates_.empty() ? 1 : templates_.rbegin()->first + 1;
  const int id = made.id;
  templates_[id] = std::move(made);
  return id;
}

// --- what stands in a template ---

std::vector<int> footprintOf(const Element& element) {
  const SlgGrid tile = tileOf(element);
  std::vector<int> tiles{convetGridToKey(tile.x, tile.y)};
  const SlgMapElementConfigRow* const row = SlgMapElementConfig.find(element.element_id);
  if (!row) return tiles;
  // These are offsets from the element's own tile, which is in the list already. What falls beyond
  // the edge is left out.
  for (const auto& [dx, dy] : row->block) {
    const int x = tile.x + static_cast<int>(dx);
    const int y = tile.y + static_cast<int>(dy);
    if (isInTemplate(x, y)) tiles.push_back(convetGridToKey(x, y));
  }
  return tiles;
}

void setBlocked(SlgMapTemplte& in, const std::vector<int>& tiles, bool isBlocked) {
  for (const int tile : tiles) {
    if (isBlocked) {
      in.block[tile] = SLG_MAP_BLOCK_FLAG::block;
    } else {
      in.block.erase(tile);
    }
  }
}

Element* addElement(SlgMapTemplte& to, int kind, Vec2 place) {
  if (tileOfMapPos(place.x) > SlgMapTemplte::kTiles || tileOfMapPos(place.y) > SlgMapTemplte::kTiles)
    return nullptr;
  int guid = 1;
  // Ends one above the highest guid in use: 2 and 7 give 8, an empty template gives 1.
  for (const Element& element : to.element) guid = std::max(guid, element.guid + 1);
  to.element.push_back({{.element_id = kind, .posX = place.x, .posY = place.y}, guid});
  // The pointer holds only until elements are added to the vector or erased from it.
  return &to.element.back();
}

Element* findElement(SlgMapTemplte& in, int guid) {
  const auto found = std::ranges::find(in.element, guid, &Element::guid);
  return found == in.element.end() ? nullptr : &*found;
}

void dropElement(SlgMapTemplte& in, Element& element, Vec2 place) {
  element.posX = place.x;
  element.posY = place.y;
  // tileOf reads the place from the element, which is why the raw place had to be stored first.
  const SlgGrid tile = tileOf(element);
  Vec2 anchor{static_cast<float>(tile.x * SlgMapGridLen), static_cast<float>(tile.y * SlgMapGridLen)};
  const SlgMapElementConfigRow* const row = SlgMapElementConfig.find(element.element_id);
  if (row && row->offset.size() == 2) {
    const Vec2 offset{static_cast<float>(row->offset[0]),
                      static_cast<float>(row->offset[1])};  // on the screen
    // Subtracting the converted origin takes out any fixed shift that the conversion adds and
    // leaves the offset alone.
    anchor = anchor + convertLayoutToMapPos(offset) - convertLayoutToMapPos({});
  }
  element.posX = anchor.x;
  element.posY = anchor.y;
  setBlocked(in, footprintOf(element), true);
}

void removeElement(SlgMapTemplte& from, int guid) {
  const Element* const element = findElement(from, guid);
  if (!element) return;
  // Must come before the erasing, after which element no longer points to this piece.
  setBlocked(from, footprintOf(*element), false);
  std::erase_if(from.element, [guid](const Element& other) { return other.guid == guid; });
}
