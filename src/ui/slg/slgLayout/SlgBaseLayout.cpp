/*
 * Keeps a record by tile of the nodes a layer has drawn: adding puts a node into the scene and the
 * record, and emptying a tile moves its nodes from the record to the pool. Layers read the same
 * record to see whether a tile is already filled.
 */
#include "ui/slg/slgLayout/SlgBaseLayout.h"

#include "engine/scene/Node.h"
#include "ui/slg/slgActor/BaseActor.h"

SlgBaseLayout::SlgBaseLayout(SLG_MAP_BASE_ORDER::Type order, engine::Node& node)
    : order_(calcMapObjZorder(order)), node_(node) {}

SlgBaseLayout::~SlgBaseLayout() = default;

void SlgBaseLayout::addObjToLayout(int tile, const engine::NodePtr& object, int depth) {
  const SlgGrid grid = convertKeyToGrid(tile);
  const int z = order_ + (depth != 0 ? depth : convetGridToKey(grid.y, grid.x) * 10);
  if (object->getParent() == &node_) {
    object->setZOrder(z);
  } else {
    node_.addChild(object, z);
  }
  if (auto* const view = dynamic_cast<BaseActor*>(object.get())) view->showTop(node_);
  objects_[tile].push_back(object);
}

SlgBaseLayout::Objects* SlgBaseLayout::getGridObjList(int tile) {
  const auto found = objects_.find(tile);
  return found == objects_.end() ? nullptr : &found->second;
}

void SlgBaseLayout::retGridMapObjBykey(int tile) {
  const auto taken = objects_.extract(tile);
  if (taken.empty()) return;
  for (const engine::NodePtr& object : taken.mapped()) pool_.retMapObjToPool(object);
}

void SlgBaseLayout::retAllGridMapObj() {
  // Tiles are copied first, since each call takes its tile out of `objects_` and would break a
  // running iteration.
  std::vector<int> tiles;
  for (const auto& [tile, objects] : objects_) tiles.push_back(tile);
  for (const int tile : tiles) retGridMapObjBykey(tile);
}
