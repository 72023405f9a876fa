#pragma once

#include <filesystem>

#include "References.h"

/// Checks what code, layouts and tables name: texts of the language file, and rows of tables whose keys stand
/// in the code. Texts that nobody asks for are hints.
void checkNames(const std::filesystem::path& resources, const Sheets& sheets, Findings& findings);
