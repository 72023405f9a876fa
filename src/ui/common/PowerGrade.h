#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"

/// How a power compares with the one that something asks for.
enum class PowerGrade {
  enough,
  close,  // four fifths of it
  weak,
};
PowerGrade gradePower(std::int64_t own, std::int64_t asked);
/// On paper.
engine::Color colorOf(PowerGrade grade);
