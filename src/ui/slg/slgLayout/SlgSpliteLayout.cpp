/*
 * Fills a tile with border flames, at most one from each of three tables. A flame stands at the
 * position its piece names but is recorded under the tile that came into view, and leaves with
 * that tile.
 */
#include "ui/slg/slgLayout/SlgSpliteLayout.h"

#include "config/WorldMap.h"
#include "ui/common/Spine.h"

void SlgSpliteLayout::updateAppendGridView(int tile) {
  if (getGridObjList(tile)) return;
  for (const auto* pieces : {&SlgSpliteGridMap, &SlgSpliteGridFlipXMap, &SlgSpliteCorner}) {
    const BorderPiece& piece = (*pieces)[tile];
    if (piece.pos != 0) addSpliteEffect(tile, piece);
  }
}

void SlgSpliteLayout::addSpliteEffect(int tile, const BorderPiece& piece) {
  const auto fire = pool().getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, "gridfire");
  if (!fire) return;
  fire->setFlippedX(piece.flip == SLG_SPLITE_FLIP_TYPE::FlipX);
  fire->changeAnimation(piece.ani, true);
  fire->setPosition(converMapGridKeyToLayout(piece.pos));
  addObjToLayout(tile, fire, piece.zorder);
}
