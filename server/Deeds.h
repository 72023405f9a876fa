#pragma once

#include <cstdint>
#include <map>

#include "server/Daily.h"

namespace server {

class Player;

/// What players do that tasks count.
enum class Deed {
  logIn,
  speak,
  recruit,
  raiseCompanion,
  washPellet,
  winStage,
  quickFight,
  collectOutput,
  collectSpring,
  collectLeaves,
  build,
  research,
  makeSoldiers,
  train,
  useTrainingCard,
  refine,
  pray,
  winHardStage,
  enterDevilTown,
  fightInTower,
  fightInCaves,
  sweepTower,
  challengeSixWays,
  winSixWays,
  fightOnLadder,
  winOnLadder,
  fightInRankArena,
  huntBounty,
  giveSpirit,
  strengthenTalisman,
  doDailyTask,
  doDaoHangTask,
  visitWorld,
  huntOnMap,
  gatherOnMap,
  spendGold,  // how much, diamonds included
  topUp,      // how much money
  topUpDay,   // on which he topped up
  climbLingshan,
  enterGhostTower,
  fightBoss,
  travel,
};

/// How often a player has done each.
struct Deeds {
  std::map<Deed, std::int64_t> ever;
  Daily<std::map<Deed, std::int64_t>> today;
};

}  // namespace server
