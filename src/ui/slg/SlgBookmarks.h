#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace engine {
class Value;
}

/// A tile of the world map that the player wants to find again.
struct Bookmark {
  int pos = 0;  // the tile's key
  std::string mark_name;
  int type = 0;  // the group that he has chosen for it
  // What stands there: an `SLG_UNIT_TYPE` with its id.
  int opp_type = 0;
  int id = 0;

  bool operator==(const Bookmark&) const = default;
};

/// Rare monsters and mines that are on the map now: how many there are in an area of `WorldAreaConfig`.
struct SpecialSpots {
  struct Area {
    int id = 0;
    int count = 0;
  };
  std::vector<Area> spec_monster;
  std::vector<Area> spec_mine;
};

/// What helps the player to find his way in the world: bookmarks, his last search, and where rare things are.
class SlgBookmarks {
 public:
  /// The new ones come last.
  const std::vector<Bookmark>& getFavoriteList() const { return bookmarks_; }
  static int getAddFavoriteMax();

  /// A search that has found something.
  struct Search {
    int id = 0;  // a row of `WorldSearchConfig`
    int lv = 0;
  };
  const std::optional<Search>& getLastSearchData() const { return search_; }
  void setLastSearchData(std::optional<Search> search) { search_ = search; }

  const SpecialSpots& getSpecialInfo() const { return spots_; }

 protected:
  void clearBookmarks();
  void readBookmarks(const engine::Value& list);
  /// Tells of the change.
  void changeBookmarks(const engine::Value& data);
  void readSpecialSpots(const engine::Value& data);

 private:
  std::vector<Bookmark> bookmarks_;
  std::optional<Search> search_;
  SpecialSpots spots_;
};
