#pragma once

#include <cstdint>
#include <set>
#include <vector>

#include "engine/core/Object.h"
#include "engine/core/Value.h"
#include "server/Daily.h"
#include "server/Kept.h"
#include "server/world/Marches.h"

namespace server {

class World;
struct Cave;
struct FightReport;
struct Lineup;
struct Monster;

/// Which monsters a player has beaten on the map.
struct Hunts {
  std::set<int> killed;  // rows of `WorldMonsterConfig`
  int level = 0;         // the highest; he may hunt those of one level more
  Daily<int> spirit;     // what his companions have spent on marches

  engine::Value describe() const;
};
KEPT(Hunts, killed, level, spirit)

/// What happens when a team arrives.
class Encounters : public engine::Object {
 public:
  explicit Encounters(World& world) : world_(world) {}

  /// Whether the player can send somebody there now: 0, or a result code that says why not.
  int checkTarget(Player& player, int pos);
  /// Which teams of players an attacker meets there, in their order. Otherwise only guards are there, or
  /// nobody.
  std::vector<TeamOf> defendersOf(int pos);
  void meet(March& march);
  /// How one neighbour raids another. It costs neither of them anything.
  FightReport stageRaid();

 private:
  struct Outcome {
    bool isVictory = false;
    double defenderLeft = 0;  // a share of its strength
  };
  /// These cost both sides soldiers, and the report tells all about it.
  Outcome fight(const March& march, const Lineup& defender, FightReport& report);
  Outcome fightGuards(const March& march, const Lineup& guards, FightReport& report);
  bool fightTeam(const March& march, const TeamOf& defender, FightReport& report);

  /// A team as it fights there: what has been bought for a cave strengthens those who attack and who defend.
  Lineup armyAt(int pos, const TeamOf& team) const;
  Player& ownerOf(const March& march) const;
  void missTarget(March& march);
  void hunt(March& march, Monster& monster);
  void enterMine(March& march);
  void storm(March& march, Player& owner);
  void plunder(March& march, Player& owner, FightReport& report);
  void attackCave(March& march, Cave& cave);
  void note(const Player& player, int line, engine::Value::List words) const;
  void noteRaid(const Player& attacker, const Player& owner, bool isVictory, const FightReport& report) const;
  void noteDefence(const Player& attacker, const Player& gatherer, int mine) const;
  /// Shielded castles, ruins and those of his own league aren't attacked.
  int checkCastle(const Player& player, Player& owner) const;
  bool canEnter(const Player& player, const Cave& cave) const;

  World& world_;
};

}  // namespace server
