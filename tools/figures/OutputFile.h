#pragma once

#include <string>
#include <string_view>

/// Writes a file with the folders above it.
void writeOutput(const std::string& path, std::string_view content);
/// The whole file; throws when it can't be read.
std::string readInput(const std::string& path);
