#pragma once

#include <map>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"

namespace server {

class Player;
class World;

/// The players' castles on the map.
class Castles : public engine::Object {
 public:
  explicit Castles(World& world) : world_(world) {}
  /// Finds them again, and plans the ends of shields and ruins.
  void start();

  /// The key of its tile; 0 while it isn't placed.
  static int posOf(Player& player);
  /// Null when no castle stands there.
  Player* ownerOf(int pos) const;
  std::vector<Player*> ownersIn(int block) const;
  /// An `SLG_MY_CASTLE_STATE`.
  int stateOf(Player& player) const;

  /// The first one, where others live. Newcomers are safe there for a while. Their clients hear of the place
  /// after the reply.
  void settle(Player& player);
  /// Out of its ruins, somewhere near.
  void rebuild(Player& player);
  /// Where the player wants it, for an item or money. Gives a result code.
  int move(Player& player, int pos);

  /// Beside that of his league's leader, for another item. Gives a result code.
  int gather(Player& player);

  /// Who attacks others can be attacked.
  void dropShield(Player& player);
  /// Something has changed that others may see: tells them.
  void refresh(Player& player);
  engine::Value describe(Player& player) const;

 private:
  void put(Player& player, int pos);
  void planRefresh(Player& player, double time);
  void tellPlace(Player& player) const;

  World& world_;
  std::map<int, Player*> owners_;  // by their tiles
};

}  // namespace server
