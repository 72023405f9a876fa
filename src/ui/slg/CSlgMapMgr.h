#pragma once

#include <optional>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/SlgType.h"

/// The tiles in an upright rectangle of the map's layout. There x − y grows to the right and x + y downwards,
/// so that they are a rectangle of these two as well.
struct SlgTilesInView {
  int left = 0;  // x − y
  int right = -1;
  int top = 0;  // x + y
  int bottom = -1;

  bool operator==(const SlgTilesInView&) const = default;
  bool contains(int x, int y) const {
    return left <= x - y && x - y <= right && top <= x + y && x + y <= bottom;
  }
  bool contains(int key) const {
    const SlgGrid grid = convertKeyToGrid(key);
    return contains(grid.x, grid.y);
  }
  SlgTilesInView grown(int tiles) const { return {left - tiles, right + tiles, top - tiles, bottom + tiles}; }
  /// Those of them that the world has and `others` doesn't hold.
  std::vector<int> without(const SlgTilesInView& others) const;
};

/// Works out what of the world map there has to be for the part that is in view.
class CSlgMapMgr {
 public:
  struct Report {
    std::vector<int> blocks;  // all that the server is to tell of
    std::vector<int> entered;
    std::vector<int> left;
  };
  /// With a rectangle of the map's layout; nothing when the same tiles are in view as before.
  std::optional<Report> look(const engine::Rect& seen);

  const SlgTilesInView& getTiles() const { return tiles_; }
  /// The tile in the middle of the view: the last one, once the view has gone beyond the edge of the world.
  SlgGrid getCentre() const { return centre_; }

 private:
  void chooseBlocks();

  SlgTilesInView tiles_;
  std::vector<int> blocks_;
  SlgGrid centre_;
};
