#pragma once

namespace engine {
class Node;
}

/// Shows one of two children, by which layouts draw the two states of their parent. Where the second one is
/// missing the usual one always shows.
void switchChildren(engine::Node& parent, const char* usual, const char* second, bool isSecond);
