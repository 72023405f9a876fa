#pragma once

#include <compare>
#include <map>
#include <string>
#include <vector>

/// A mistake, and where it stands.
struct Finding {
  std::string file;
  int line = 0;
  std::string text;

  auto operator<=>(const Finding&) const = default;
};

/// What the checks have found. Tables that nobody has written yet are no mistake: references to them are
/// counted.
struct Findings {
  std::vector<Finding> errors;
  std::vector<std::string> notes;
  std::map<std::string, int> missingTables;
};
