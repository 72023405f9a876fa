#pragma once

#include <cstdint>

struct RankAwards;

/// What the ranks of a board earn, one of the three that each cave of the world map has. A large castle earns
/// something more.
RankAwards awardsOfCave(int board, std::int64_t rank);
