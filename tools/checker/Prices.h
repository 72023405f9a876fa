#pragma once

#include "References.h"

/// Names currencies that something costs though no award of any table brings them.
void checkPrices(const Sheets& sheets, Findings& findings);
