#pragma once

#include <map>
#include <string>
#include <vector>

#include "Sheet.h"
#include "types/Triple.h"

using Sheets = std::map<std::string, Sheet, std::less<>>;

/// A row that a cell names.
struct Reference {
  std::string table;
  std::string key;
  std::string reason;  // what it was named by, when that isn't plain
};

/// The row that a reward, cost or condition names, if it names one.
std::optional<Reference> referenceOf(const Triple& triple);
std::string reasonOf(const Triple& triple);

/// All rows that a cell names, by its column's header.
std::vector<Reference> referencesOf(const Sheet::Column& column, const engine::Value& cell);

/// Names references to rows that don't exist.
void checkReferences(const Sheets& sheets, Findings& findings);

/// Names things that an item can become and whose `related_tool` doesn't lead back to it: the screen that
/// tells where to get them would hide it.
void checkChoices(const Sheets& sheets, Findings& findings);
