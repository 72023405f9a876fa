#pragma once

#include <vector>

#include "types/Triple.h"

/// What refining has added to a piece of equipment.
std::vector<Triple> calcRefinedAttrs(int tid, int level);
