#pragma once

namespace engine {

class Node;

/// Whether `a` is drawn later than `b`, and so lies above it. Both belong to the same tree.
bool isDrawnAbove(const Node& a, const Node& b);

}  // namespace engine
