#pragma once

#include <optional>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"

/// A colour from a cell {r, g, b}; nothing for an empty list.
std::optional<engine::Color> colorOf(const engine::Value& cell);
