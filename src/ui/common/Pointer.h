#pragma once

namespace engine {
class Node;
}

/// Lets a finger point at the middle of a node, as long as it is wanted. While a guide shows, which points by
/// itself, it steps back.
void showPointer(engine::Node& place, bool isShown);
