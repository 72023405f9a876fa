#pragma once

#include <utility>
#include <vector>

namespace engine {
class Node;
}

/// How much the player has of each, a pair of type and id as in triples, in the places "panMain/res1" and so
/// on.
void showPurse(engine::Node& root, const std::vector<std::pair<int, int>>& currencies);
