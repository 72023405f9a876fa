#pragma once

#include <map>
#include <utility>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Kept.h"

namespace server {

class World;

struct RareSpot {
  int pos = 0;          // its tile; 0 while there is none
  double returns = 0;   // when it turns up again
  bool isTold = false;  // whether the chat has said where it is
};
KEPT(RareSpot, pos, returns, isTold)

struct RareSpotBook {
  std::map<std::pair<int, bool>, RareSpot> spots;  // by area, and whether it is a mine
};
KEPT(RareSpotBook, spots)

/// Rare monsters and precious mines. Each area has one of each for a few hours; then it turns up elsewhere.
class RareSpots : public engine::Object {
 public:
  explicit RareSpots(World& world) : world_(world) {}
  /// Plans the return of those that are away.
  void start();

  /// How many there are, by areas.
  engine::Value describe();
  /// Nothing stands on the tile any more.
  void forget(int pos);

 private:
  using Kind = std::pair<int, bool>;  // the area, and whether it is a mine

  std::map<Kind, RareSpot>& spots() const;
  void appear(const Kind& kind);
  void awaitReturn(const Kind& kind);
  void planReturn(const Kind& kind);
  void tell(const Kind& kind);
  void sayWhereSoon();
  void sayWhere();

  World& world_;
};

}  // namespace server
