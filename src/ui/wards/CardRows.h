#pragma once

#include <vector>

/// The companions in the rows of a list, each of which is a `ui/wards/cardRow.xml`.
std::vector<std::vector<int>> splitIntoRows(const std::vector<int>& companions);
