#pragma once

#include <string>

namespace common_util {

/// Moves a finished download to its place, replacing what was there. Without a target that is its own path
/// without the suffix. False when it couldn't be moved.
bool renameFile(const std::string& source, std::string target = {}, const std::string& suffix = ".tmp");

/// Makes the folder when it is missing; true when it was there. The second one lets the phone make it.
bool checkDir(const std::string& path);
bool checkDirNew(const std::string& path);

}  // namespace common_util
