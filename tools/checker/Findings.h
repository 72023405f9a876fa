#pragma once

#include <compare>
#include <string>
#include <vector>

/// A mistake, and where it stands.
struct Finding {
  std::string file;
  int line = 0;
  std::string text;

  auto operator<=>(const Finding&) const = default;
};

struct Findings {
  std::vector<Finding> errors;
  std::vector<Finding> hints;  // what may come later, or go
};
