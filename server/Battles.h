#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "server/BattleBook.h"
#include "server/fight/Lineup.h"
#include "types/Triple.h"

namespace server {

class GameServer;
class Player;

/// What leads to a battle.
struct Challenge {
  Lineup challenger;
  Lineup defender;
  int scene = BatSceneID::DFT;  // a stage of `DungeonConfig`
  bool isSkipped = false;       // the player only wants to see how it ends
  std::vector<Triple> award;    // of a victory
  std::vector<Triple> comfort;  // of a defeat
  std::string note;             // what a victory changes, such as "old_rank=12;new_rank=9"
  bool paysLater = false;       // the award is only shown
  int source = 0;               // of the award, an `E_SOURCE`
  std::int64_t experience = 0;  // of a victory, for each companion of the player
};

/// All battles of the world. Any feature can start one.
class Battles {
 public:
  explicit Battles(GameServer& server) : server_(server) {}

  struct Outcome {
    int code = 0;         // why there is no battle
    std::int64_t id = 0;  // of its report
    bool isVictory = false;
    std::int64_t hpLeft = 0;
    std::int64_t defenderHpLeft = 0;
  };
  /// Lets them fight, gives the player his award and shows him the battle. He watches one at a time.
  Outcome start(Player& player, const Challenge& challenge);
  /// The player has seen enough.
  void leave(Player& player);

  /// The report of a battle, which is kept for a while; it brings nothing.
  engine::Value compute(const Challenge& challenge);
  /// A report names it, so it lasts longer.
  void keepLonger(std::int64_t id);
  /// Nothing when there is no such battle any more.
  engine::Value find(std::int64_t id) const;

  BattleBook book;

 private:
  GameServer& server_;
};

}  // namespace server
