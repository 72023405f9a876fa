#pragma once

#include <cstdint>
#include <map>
#include <set>

#include "engine/core/Object.h"
#include "engine/core/Value.h"

namespace server {

class Player;
class World;
struct March;

/// Who looks at which blocks of the map, and hears of what changes there.
class Watch : public engine::Object {
 public:
  explicit Watch(World& world) : world_(world) {}

  /// From now on the player hears of these blocks alone. Gives what stands there.
  engine::Value look(Player& player, const engine::Value& blocks);
  /// His client knows nothing any more.
  void forget(Player& player) { views_.erase(&player); }

  /// To those who see the tile.
  void tell(int pos, int command, const engine::Value& message) const;

  /// Those who see any of its way hear of a march, and later of its end.
  void tellLine(const March& march);
  void endLine(const March& march, bool isFight);

  /// All blocks that somebody looks at.
  std::set<int> watched() const;

 private:
  struct View {
    std::set<int> blocks;
    std::set<std::int64_t> lines;  // those that he has been told of
  };
  engine::Value listLines(Player& player, View& view);

  World& world_;
  std::map<Player*, View> views_;
};

}  // namespace server
