#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Value.h"
#include "types/Jump.h"
#include "types/Triple.h"

/// Two numbers that belong together: an id and its weight, a place, a range.
using Pair = std::pair<std::int64_t, std::int64_t>;

/// Each reads the text of a cell as its kind. False when it isn't of that kind; the cell then stays empty.
bool readCell(std::string_view text, std::int64_t& cell);
bool readCell(std::string_view text, double& cell);
bool readCell(std::string_view text, std::string& cell);
bool readCell(std::string_view text, std::optional<engine::Color>& cell);
bool readCell(std::string_view text, std::vector<std::int64_t>& cell);
bool readCell(std::string_view text, std::vector<std::string>& cell);
bool readCell(std::string_view text, std::vector<Pair>& cell);
bool readCell(std::string_view text, std::vector<Triple>& cell);
bool readCell(std::string_view text, std::vector<Jump>& cell);
bool readCell(std::string_view text, engine::Value& cell);
