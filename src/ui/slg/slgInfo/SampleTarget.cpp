/*
 * Finds a tile, the player's own for castles or one from a server search for the rest, loads the
 * map blocks around it and only then hands the tile to the caller.
 */
#include "ui/slg/slgInfo/SampleTarget.h"

#include <vector>

#include "GameClass.h"
#include "engine/core/Value.h"
#include "types/SlgType.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"

namespace {

/// With all around it, where the neighbours live.
std::vector<int> blocksAround(int pos) {
  // Steps of one block from -2 to +2 in both directions give 5 by 5, so at most 25 blocks. Near
  // the edge those outside the map are left out.
  constexpr int kFar = 2 * SlgBigGrid;
  const SlgGrid middle = convertKeyToGrid(pos);
  std::vector<int> blocks;
  for (int x = middle.x - kFar; x <= middle.x + kFar; x += SlgBigGrid) {
    for (int y = middle.y - kFar; y <= middle.y + kFar; y += SlgBigGrid) {
      if (isSlgGrid(x, y)) blocks.push_back(converGridToBigGrid(x, y));
    }
  }
  return blocks;
}

}  // namespace

void findSampleTarget(const SampleTarget& sought, const std::function<void(int pos)>& open) {
  SlgMapCom* const map = Game->slgMapCom;
  const auto lookAt = [map, open](int pos) {
    // Position 0 stands for no tile, so the search ends silently.
    if (pos == 0) return;
    const std::vector<int> blocks = blocksAround(pos);
    map->onListenGridChange(blocks);
    map->reqMapInfo(blocks, engine::Callback{map, [open, pos] { open(pos); }});
  };
  if (sought.unit == SLG_UNIT_TYPE::Castle) return lookAt(Game->slgCom->getSelfPos());
  Game->slgCom->reqWorldSearch(
      sought.unit, sought.subType, sought.level,
      {map, [lookAt](const engine::Value& found) { lookAt(found["pos"].toInt<int>()); }});
}
