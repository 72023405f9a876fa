#pragma once

#include "References.h"

/// Checks keys that are made of other columns, and those that run without gaps.
void checkKeys(const Sheets& sheets, Findings& findings);
