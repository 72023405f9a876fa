#pragma once

#include <filesystem>

#include "References.h"

/// Checks what code, layouts and tables name: texts of the language file, and rows of tables whose keys stand
/// in the code. `unused` also names the texts that nobody asks for.
void checkNames(const std::filesystem::path& resources, const Sheets& sheets, bool unused,
                Findings& findings);
