#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

/// Writes a file with the folders above it.
void writeOutput(const std::string& path, std::string_view content);
/// The whole file; throws when it can't be read.
std::string readInput(const std::string& path);
engine::Value readJsonInput(const std::string& path);
/// The drawings of a folder by their names, without extension.
std::map<std::string, std::string> readParts(const std::string& folder);
