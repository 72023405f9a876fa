#pragma once

#include "types/AttendantData.h"

/// Asks how many spirit items to give to a companion, at most as many as fill it up; or says why none.
void refillSpirit(const AttendantData& companion);
