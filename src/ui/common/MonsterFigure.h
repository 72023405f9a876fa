#pragma once

#include <cstdint>

namespace engine {
class Node;
}

/// Lets a monster of `MonsterConfig` stand on its shadow there, in place of whatever did.
void showMonsterFigure(engine::Node& place, std::int64_t monster, float scale);
