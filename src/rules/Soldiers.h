#pragma once

#include <cstdint>

/// How many soldiers a companion can lead.
std::int64_t calcSoldierMax(int tid, int level, int breach);
