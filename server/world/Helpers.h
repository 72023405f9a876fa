#pragma once

#include <map>
#include <utility>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Kept.h"

namespace server {

class Player;
class World;

struct HelpBook {
  std::map<int, int> helped;  // players, by those who help them
};
KEPT(HelpBook, helped)

/// Whose defence stands in whose castle. Only leagues help their own.
class Helpers : public engine::Object {
 public:
  explicit Helpers(World& world) : world_(world) {}

  /// Null for nobody.
  Player* helpedBy(Player& helper) const;
  std::vector<Player*> helpersOf(const Player& owner) const;

  /// Sends the defence to a castle. Gives a result code, as the next one does.
  int help(Player& helper, int pos);
  int end(Player& helper);
  /// The player's castle is about to move: no line leads to its old place any more.
  void hideLines(Player& player);
  /// It has moved: lines lead to its new place, and help ends where that has become too far.
  void endDistant(Player& player);
  /// The player leaves his league: he helps nobody there any more, and nobody helps him.
  void endAll(Player& player);

  /// Whom the player helps, and who helps him.
  engine::Value describe(Player& player) const;
  /// All of his league.
  engine::Value listLines(const Player& player) const;

 private:
  std::map<int, int>& helped() const;
  /// All pairs of helper and owner of which he is one.
  std::vector<std::pair<Player*, Player*>> pairsWith(Player& player) const;
  bool isNear(Player& helper, Player& owner) const;
  /// The two hear of it.
  void tell(Player& helper, Player& owner) const;
  /// Their league sees the line between their castles.
  void tellLine(Player& helper, Player& owner, const char* change) const;

  World& world_;
};

}  // namespace server
