#pragma once

#include <cstdint>
#include <vector>

#include "types/Triple.h"

/// What refining has added to a piece of equipment.
std::vector<Triple> calcRefinedAttrs(int tid, int level);
/// How much of the divine material leads from one step to another; from 0 it makes the piece.
std::int64_t calcGodUpgradeCost(int from, int to, int slot);
