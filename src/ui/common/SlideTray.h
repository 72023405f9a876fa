#pragma once

namespace engine {
class CheckBox;
class Node;
}  // namespace engine

/// Lets a check box slide a node to one of two places, and back. It takes no touches while the node moves.
void slideWith(engine::CheckBox& box, engine::Node& content, float xWhenOn, float xWhenOff);
