#pragma once

#include <filesystem>

#include "References.h"

/// Gives hints at the pictures that tables name and nobody has drawn.
void checkPictures(const std::filesystem::path& resources, const Sheets& sheets, Findings& findings);
