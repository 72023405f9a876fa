#pragma once

#include "References.h"

/// Names ways that tell players to get an item where it isn't to be had.
void checkWays(const Sheets& sheets, Findings& findings);
