/*
 * Draws the scenery of a tile when it comes into view, out of pooled sprites and Spine animations.
 * Each element of the tile is looked up in the configuration, dropped if it would touch a border
 * between areas, and placed with the depth its row gives. Still pictures may get an animation over
 * them by chance.
 */
#include "ui/slg/slgLayout/SlgElemLayout.h"

#include <algorithm>

#include "config/SlgMapElementConfig.h"
#include "config/SlgWorldMapConfig.h"
#include "engine/Engine.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "ui/common/Spine.h"

using engine::Vec2;

namespace {

/// Drawings of scenery stand so far above their lower edge.
constexpr float kFoot = 8;

/// Whether it keeps clear of the borders between areas.
bool checkElmentInSplit(const SlgMapElementConfigRow& row, int tile) {
  const auto isOnBorder = [tile](std::int64_t dx, std::int64_t dy) {
    const int key = tile + convetGridToKey(static_cast<int>(dx), static_cast<int>(dy));
    return SlgWorldMapConfig.getBlock(key) == SLG_MAP_BLOCK_FLAG::splitBlock;
  };
  // Without a list of offsets only the tile itself is tested; with one, a single offset on a
  // border is enough to drop the element.
  if (row.block.empty()) return !isOnBorder(0, 0);
  return std::ranges::none_of(row.block,
                              [&](const auto& offset) { return isOnBorder(offset.first, offset.second); });
}

}  // namespace

void SlgElemLayout::updateAppendGridView(int tile) {
  constexpr int kSprite = 1;
  // A tile that already has objects is left alone, or its scenery would be there twice.
  if (getGridObjList(tile)) return;
  for (const SlgMapElement& element : SlgWorldMapConfig.getElement(tile)) {
    const SlgMapElementConfigRow* const row = SlgMapElementConfig.find(element.element_id);
    if (!row || !checkElmentInSplit(*row, tile)) continue;
    const Vec2 place = convertMapPosToLayout({element.posX, element.posY});
    const bool isMirrored = row->isFlip > 0;
    const int depth = static_cast<int>(row->zOrder);
    if (row->type == kSprite) {
      const auto sprite = pool().getMapObjFromPool<engine::Sprite>(SLG_MAP_POOL_OBJ_TYPE::Sprite);
      sprite->setPicture(engine::pictures().load(SlgMapElementConfig.pathName(row->id)));
      sprite->setAnchorPoint({0.5F, 0});
      sprite->setFlipped(isMirrored, false);
      sprite->setPosition(place - Vec2{0, kFoot});
      addObjToLayout(tile, sprite, depth);
      // Half the picture's height above its place: with a height of 100 that is 50 above `place`,
      // and 58 above the picture's lower edge, which was set 8 lower.
      if (!row->spineName.empty()) addLife(tile, *row, place + Vec2{0, sprite->getContentHeight() / 2});
    } else if (const auto spine =
                   pool().getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, row->pathName)) {
      spine->setFlippedX(isMirrored);
      spine->setPosition(place);
      addObjToLayout(tile, spine, depth);
    }
  }
}

void SlgElemLayout::addLife(int tile, const SlgMapElementConfigRow& row, Vec2 place) {
  constexpr int kChance = 30;  // in a hundred
  // Drawn anew each time the tile is filled, so the same piece may have its animation once and
  // lack it the next time.
  if (engine::randomSource().whole(1, 100) > kChance) return;
  const auto spine = pool().getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, row.spineName);
  if (!spine) return;
  spine->setPosition(place);
  addObjToLayout(tile, spine, static_cast<int>(row.zOrder) + calcMapObjZorder(1) - 1);  // over all scenery
}
