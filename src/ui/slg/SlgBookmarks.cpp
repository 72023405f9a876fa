/*
 * Keeps the player's bookmarks, his last search and the rare spots of the map in step with what
 * the server sends. A whole list of bookmarks replaces the old one silently, while a change is
 * merged by tile and then announced. Lists of rare spots are merged by area, monsters and mines
 * apart, and are stored before their event goes out.
 */
#include "ui/slg/SlgBookmarks.h"

#include <algorithm>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "engine/core/Value.h"
#include "types/GlobalEvent.h"

using engine::Value;

namespace {

Bookmark readBookmark(const Value& record) {
  return {.pos = record["pos"].toInt<int>(),
          .mark_name = record["mark_name"].toText(),
          .type = record["type"].toInt<int>(),
          .opp_type = record["opp_type"].toInt<int>(),
          .id = record["id"].toInt<int>()};
}

/// The first list is kept as it comes, and so are areas that are new to it, also without anything in them. An
/// area that is known leaves once nothing is left there.
void readSpots(std::vector<SpecialSpots::Area>& areas, const Value& list) {
  // Taken before the loop, so every entry of a first list is appended, even a repeated area. A
  // list that has been emptied counts as first again.
  const bool isFirst = areas.empty();
  for (const Value& entry : list.items()) {
    const SpecialSpots::Area area{entry["area_id"].toInt<int>(), entry["num"].toInt<int>()};
    const auto known = std::ranges::find(areas, area.id, &SpecialSpots::Area::id);
    if (isFirst || known == areas.end()) {
      areas.push_back(area);
    } else if (area.count == 0) {
      areas.erase(known);
    } else {
      *known = area;
    }
  }
}

}  // namespace

int SlgBookmarks::getAddFavoriteMax() { return SystemParamConfig.value(130).toInt<int>(); }

void SlgBookmarks::clearBookmarks() {
  bookmarks_.clear();
  search_.reset();
  spots_ = {};
}

void SlgBookmarks::readBookmarks(const Value& list) {
  bookmarks_.clear();
  for (const Value& record : list.items()) bookmarks_.push_back(readBookmark(record));
}

// The tile is the key. Deletions go first, so a tile in both lists leaves its old place and comes
// back at the end, while a known one that is only in `list` is overwritten where it stands.
void SlgBookmarks::changeBookmarks(const Value& data) {
  for (const Value& gone : data["del"].items()) {
    const auto found = std::ranges::find(bookmarks_, gone.toInt<int>(), &Bookmark::pos);
    if (found != bookmarks_.end()) bookmarks_.erase(found);
  }
  for (const Value& record : data["list"].items()) {
    const Bookmark bookmark = readBookmark(record);
    const auto known = std::ranges::find(bookmarks_, bookmark.pos, &Bookmark::pos);
    if (known == bookmarks_.end()) {
      bookmarks_.push_back(bookmark);
    } else {
      *known = bookmark;
    }
  }
  Game->notify(GlobalEvent::SLG_FAVORITE_UPDATE);
}

void SlgBookmarks::readSpecialSpots(const Value& data) {
  readSpots(spots_.spec_monster, data["spec_monster"]);
  readSpots(spots_.spec_mine, data["spec_mine"]);
  Game->dispatchCustomEvent(GlobalEvent::SLG_WORLD_SPEC_NUM_UPDATE, data);
}
