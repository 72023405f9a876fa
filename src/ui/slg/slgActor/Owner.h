#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Geometry.h"

// What the world map shows of whose something is.

/// Marches name theirs by `line_type`.
enum class Owner { Self = 0, League = 1, Other = 2 };
/// League 0 is none.
Owner ownerOf(std::int64_t player, std::int64_t league);
/// In which names stand on their plates.
engine::Color colorOf(Owner owner);
/// The dress of soldiers, a skin of theirs.
const char* dressOf(Owner owner);

/// The picture that marks a thing's area: pictures of that name have its number behind them. Empty for the
/// outermost area and the innermost one.
std::string areaMarkOf(const char* name, int tile);
