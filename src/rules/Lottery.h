#pragma once

#include <cstdint>

/// How many draws a player of this VIP level may pay with gold each day.
std::int64_t lotteryDrawsOf(std::int64_t activity, std::int64_t vip);
