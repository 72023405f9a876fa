#pragma once

#include <cstdint>

#include "types/Triple.h"

struct LuckPoolConfigRow;

// Recruitment by draws.

/// Draws at once, in place of a single one.
inline constexpr int kSeveralDraws = 5;

/// What draws cost without a ticket, after so many paid ones. The discount is a factor for pools that have
/// one.
Triple getDrawPrice(const LuckPoolConfigRow& pool, int paid, int count, double discount = 1);
/// How many a VIP level can pay for in a day.
std::int64_t getDrawLimit(const LuckPoolConfigRow& pool, std::int64_t vip);
