#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

// What it takes to bring buildings and technologies to their next level. These rules only say what can be
// offered; the server decides.

// --- buildings, by their ids ---
/// The seconds from a level, a key of `SlgBuildLvConfig`, to the next one.
double getBuildingUpgradeNeedTimeByLvid(std::int64_t lvid);
bool checkResourceEnough(int building);
/// Whether all that must come first is there; resources apart.
bool chechBuildingUpgradeCondition(int building);
/// The same with resources, and with a place in the queue.
bool isBuildingCanUpgrade(int building);
/// What gold or diamonds do instead of missing resources, and of these with the time that must be paid for.
std::int64_t getBuildUpgradeExtraDiamond(int building);
std::int64_t getBuildingUpgradeRightNowCost(int building);

// --- technologies: the level is the one to rise from ---
double getTechUpgradeNeedTimeByLvid(std::int64_t lvid);
/// Whether the technologies that it builds on are there.
bool isTechUnlocked(int technology, int level);
bool isResEnoughToUpgrade(int technology, int level);
/// Whether all that must come first is there and the queue has a place; resources apart.
bool isTechCanUpgrade(int technology);
