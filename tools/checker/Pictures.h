#pragma once

#include <filesystem>

#include "References.h"

/// Reports the pictures that tables, layouts and code name and that are not among the drawn ones.
void checkPictures(const std::filesystem::path& resources, const std::filesystem::path& drawn,
                   const Sheets& sheets, Findings& findings);
