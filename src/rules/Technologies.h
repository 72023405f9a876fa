#pragma once

#include <map>

#include "types/FightAttrs.h"

// What technologies do, by their levels.

/// By how much they raise the attributes of a lineup, in ten-thousandths.
FightAttrs strengthOfTechnologies(const std::map<int, int>& levels);
/// What they add to an `E_TECHDEV_ATTR_TYPE`; some of these are for a resource.
double developmentBy(const std::map<int, int>& levels, int kind, int resource = 0);
