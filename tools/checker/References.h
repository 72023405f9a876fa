#pragma once

#include <map>
#include <string>

#include "Sheet.h"

using Sheets = std::map<std::string, Sheet, std::less<>>;

/// Checks what the tables say of each other: references, triples, and keys that follow a rule.
void checkReferences(const Sheets& sheets, Findings& findings);
