#pragma once

#include <vector>

#include "types/Triple.h"

// What is left of things that are taken apart. All that their levels have cost comes back.

std::vector<Triple> remainsOfEquipment(int tid, int level);
std::vector<Triple> remainsOfTalisman(int tid, int star, int level);
