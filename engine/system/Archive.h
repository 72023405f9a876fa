#pragma once

#include <string>

namespace engine {

/// Unpacks a zip archive into a folder and answers what went wrong; empty when all is there and on the disk.
/// An archive that names anything outside the folder is refused. May run beside the main thread.
std::string unpackArchive(const std::string& archive, const std::string& folder);

}  // namespace engine
