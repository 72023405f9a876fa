#pragma once

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/core/Handler.h"
#include "types/SlgType.h"
#include "ui/slg/SlgMapObjPool.h"

namespace engine {
class Value;
}

/// What a tap finds on a tile.
struct SlgMapHit {
  int tile = 0;  // where it stands
  int size = 1;  // how many tiles it is wide
  engine::Callback open;
};

/// One kind of content of the world map, such as its scenery. A layer fills tiles as they come into view and
/// empties them when they leave; the map tells it when. Several layers may draw into one node.
class SlgBaseLayout : public engine::Object {
 public:
  SlgBaseLayout(SLG_MAP_BASE_ORDER::Type order, engine::Node& node);
  ~SlgBaseLayout() override;

  // --- what the map tells ---
  /// All pictures are there.
  virtual void onProLoadComplete() {}
  /// The map has entered the scene, or leaves it: for good, or for a battle. What follows the server is given
  /// back then and comes again with its next answer; tiles aren't told anew.
  virtual void onMapEnter() {}
  virtual void onMapExit() {}
  virtual void updateAppendGridView(int /*tile*/) {}
  virtual void updateDelGridView(int tile) { retGridMapObjBykey(tile); }
  /// Layers are asked in their order until one knows something.
  virtual std::optional<SlgMapHit> onClickGrid(int /*tile*/) { return {}; }
  virtual void notify(const engine::Value& /*command*/, const engine::Value& /*data*/) {}

 protected:
  using Objects = std::vector<std::shared_ptr<engine::Node>>;

  /// Puts it on the tile, before what stands farther up the screen. A depth of its own, from 1, takes the
  /// place of that order. Where exactly it stands is its position.
  void addObjToLayout(int tile, const std::shared_ptr<engine::Node>& object, int depth = 0);
  /// Null when there is nothing on the tile.
  Objects* getGridObjList(int tile);
  /// Everything that stands there goes back to the pool.
  virtual void retGridMapObjBykey(int tile);
  void retAllGridMapObj();

  engine::Node& node() const { return node_; }
  SlgMapObjPool& pool() { return pool_; }

 private:
  int order_;
  engine::Node& node_;
  SlgMapObjPool pool_;
  std::unordered_map<int, Objects> objects_;  // by tile
};
