#pragma once

#include "References.h"

/// Names what stands in tables and is out of everybody's reach: items that nothing gives, and achievements
/// that ask for more than there is.
void checkReach(const Sheets& sheets, Findings& findings);
