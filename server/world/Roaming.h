#pragma once

#include <vector>

#include "engine/core/Object.h"
#include "server/Kept.h"

namespace server {

class Player;
class World;

/// A neighbour who was attacked will pay the visit back.
struct Grudge {
  int neighbour = 0;  // ids of players
  int attacker = 0;
  double time = 0;

  bool operator==(const Grudge&) const = default;
};
KEPT(Grudge, neighbour, attacker, time)
struct Grudges {
  std::vector<Grudge> all;
};
KEPT(Grudges, all)

/// What neighbours do on the map of their own accord.
class Roaming : public engine::Object {
 public:
  explicit Roaming(World& world) : world_(world) {}
  /// Plans what they have set out for.
  void start();

  /// While somebody looks, one of those who live nearby sets out now and then, to hunt or to gather.
  void begin();
  /// A neighbour defends his castle with those who are at home.
  void defend(Player& owner);
  /// A neighbour who was attacked pays the visit back.
  void avenge(Player& victim, Player& attacker);
  /// The nearest neighbour who can attacks the player. False when there is none.
  bool raid(Player& player);
  /// A neighbour sets out with his strongest. False when he can't.
  bool send(Player& neighbour, int pos);

 private:
  void step();
  void sendSomebody();
  void callHome(Player& neighbour, int pos);
  void visit(const Grudge& grudge);

  World& world_;
  bool isGoing_ = false;
};

}  // namespace server
