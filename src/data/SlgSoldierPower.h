#pragma once

#include "data/tables/Index.h"

/// The fight power of one soldier by grade, in ten-thousandths.
extern const Index<std::int64_t, std::int64_t> SlgSoldierPower;

/// The fight power of so many soldiers.
std::int64_t getSoldierPower(std::int64_t grade, std::int64_t soldiers);
