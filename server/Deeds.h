#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <map>

#include "server/Daily.h"
#include "server/Kept.h"

namespace server {

class Player;

/// What players do that tasks count. They are kept by their places: new ones go last.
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
  gatherSpring,  // how much, as for the next three
  gatherLeaves,
  gatherHerbs,
  gatherCrystal,
  spendGold,                  // how much, diamonds included
  topUp,                      // how much money
  climbLingshan = topUp + 2,  // worlds that are kept know another deed by the number between them
  enterGhostTower,
  fightBoss,
  travel,
  donate,          // to the league
  buyFromPeddler,  // whose shop has other goods each time
};

/// The one that counts how much teams gather of a city resource, an `E_BUILDING_SOURCE`.
inline Deed gatheringOf(std::int64_t resource) {
  constexpr std::array kDeeds{Deed::gatherSpring, Deed::gatherLeaves, Deed::gatherHerbs, Deed::gatherCrystal};
  return kDeeds.at(static_cast<std::size_t>(resource - 1));
}

/// How often a player has done each.
struct Deeds {
  std::map<Deed, std::int64_t> ever;
  Daily<std::map<Deed, std::int64_t>> today;
};
KEPT(Deeds, ever, today)

}  // namespace server
