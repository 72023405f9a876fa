#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

// What gold or diamonds do in the home city.

/// In place of so many seconds.
Triple getPriceOfTime(double seconds);
/// In place of resources.
std::int64_t getUpgradeResDiamondCost(const std::vector<Triple>& resources);
/// Opens a chest, a key of `CultivatedChestConfig`, that would need so many more seconds.
std::int64_t getChestPrice(int chest, double left);

/// The seconds from a level of a building, a key of `SlgBuildLvConfig`, to the next one. Technologies shorten
/// them by a factor.
double getBuildingTime(std::int64_t level, double factor);
