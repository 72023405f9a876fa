#pragma once

#include <filesystem>

#include "References.h"

/// Checks what players see of skills: that each show has a timeline for both sides which comes to an end,
/// hurts as often as the server sends damages and the skill's description says, and shows effects that have
/// been drawn.
void checkTimelines(const std::filesystem::path& resources, const std::filesystem::path& drawn,
                    const Sheets& sheets, Findings& findings);
