#pragma once

#include <map>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Value.h"

namespace server {

class World;

/// Rare monsters and precious mines. Each area has one of each for a few hours; then it turns up elsewhere.
class RareSpots : public engine::Object {
 public:
  explicit RareSpots(World& world) : world_(world) {}

  /// How many there are, by areas.
  engine::Value describe();
  /// Nothing stands on the tile any more.
  void forget(int pos);

 private:
  using Kind = std::pair<int, bool>;  // the area, and whether it is a mine

  void appear(const Kind& kind);
  void leave(int pos);
  void tell(const Kind& kind);

  World& world_;
  std::map<Kind, int> spots_;  // their tiles
  bool hasBegun_ = false;
};

}  // namespace server
