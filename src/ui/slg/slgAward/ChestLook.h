#pragma once

#include <memory>
#include <string>

namespace engine {
class Node;
class Text;
}  // namespace engine
class Spine;

// How cultivation chests show, by their keys in `CultivatedChestConfig`.

/// The casket in the middle of a node, which plays nothing yet; null when the effect is missing.
std::shared_ptr<Spine> addCasket(engine::Node& place);
/// One of its movements, "stand", "go", "op2" or "opstand", for the chest's quality.
std::string chestAnimation(int chest, const char* movement);
/// In the colour of its quality.
void writeChestName(engine::Text& label, int chest);
