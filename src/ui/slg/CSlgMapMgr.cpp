#include "ui/slg/CSlgMapMgr.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

/// How far what stands on a tile reaches beyond the tile's point.
constexpr float kAside = 160;
constexpr float kAbove = 260;
constexpr float kBelow = 60;

/// Blocks are asked for when they come this near, in tiles, and then so many more around them: the server
/// isn't asked with every step, and has answered before anything comes into view.
constexpr int kNear = 2;
constexpr int kAhead = 8;

SlgTilesInView findTiles(const engine::Rect& seen) {
  const auto across = [](double x) {
    return (x - LAYOUT_CONT_OFFSETX - TANS_SLG_MAP_WID_HALF) / TANS_SLG_GRID_WID;
  };
  const auto down = [](double y) { return (LAYOUT_CONT_OFFSETY + TANS_SLG_MAP_HEI - y) / TANS_SLG_GRID_HEI; };
  return {static_cast<int>(std::ceil(across(seen.x - kAside))),
          static_cast<int>(std::floor(across(seen.x + seen.width + kAside))),
          static_cast<int>(std::ceil(down(seen.y + seen.height + kBelow))),
          static_cast<int>(std::floor(down(seen.y - kAbove)))};
}

std::vector<int> findBlocks(const SlgTilesInView& tiles) {
  std::vector<int> blocks = tiles.without({});
  std::ranges::transform(blocks, blocks.begin(), converGridKeyToBigGrid);
  std::ranges::sort(blocks);
  blocks.erase(std::ranges::unique(blocks).begin(), blocks.end());
  return blocks;
}

}  // namespace

std::vector<int> SlgTilesInView::without(const SlgTilesInView& others) const {
  std::vector<int> tiles;
  for (int sum = std::max(top, 2); sum <= std::min(bottom, 2 * SlgMapGridCnt); ++sum) {
    const int first = left + ((sum + left) & 1);  // the sum and the difference are both odd or both even
    for (int difference = first; difference <= right; difference += 2) {
      const int x = (sum + difference) / 2;
      const int y = (sum - difference) / 2;
      if (isSlgGrid(x, y) && !others.contains(x, y)) tiles.push_back(convetGridToKey(x, y));
    }
  }
  return tiles;
}

std::optional<CSlgMapMgr::Report> CSlgMapMgr::look(const engine::Rect& seen) {
  const int centre = converLayoutToGrid({seen.x + seen.width / 2, seen.y + seen.height / 2});
  if (centre != 0) centre_ = convertKeyToGrid(centre);
  const SlgTilesInView tiles = findTiles(seen);
  if (tiles == tiles_) return {};
  const SlgTilesInView before = std::exchange(tiles_, tiles);
  chooseBlocks();
  return Report{blocks_, tiles.without(before), before.without(tiles)};
}

void CSlgMapMgr::chooseBlocks() {
  const std::vector<int> needed = findBlocks(tiles_.grown(kNear));
  if (!std::ranges::includes(blocks_, needed)) blocks_ = findBlocks(tiles_.grown(kAhead));
}
