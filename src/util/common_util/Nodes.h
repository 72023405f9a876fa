#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {
class Node;
class Shader;
}  // namespace engine

namespace common_util {

/// Its middle, in world coordinates.
engine::Vec2 worldMiddleOf(const engine::Node& node);
/// Whether the node lies wholly on the screen.
bool isInScreen(const engine::Node& node);
/// Pops the node up a little larger than it is meant to be, and back.
void bubble(engine::Node& node, double delay = 0, float ratio = 1.2F);

/// Calls the function once: in a later frame, or after so many seconds. It belongs to no screen.
void doSthNextFrame(engine::Callback function);
void doSthDelay(double seconds, engine::Callback function);

// --- nothing in the client asks for these yet ---
/// Whether the point, in world coordinates, lies in the node, or with `cascade` in the box around it and all
/// that it holds.
bool hitRect(engine::Node& node, engine::Vec2 world, bool cascade = false);
/// A place within a size: a number, a fraction of it, or "width", "height" or "center" with an offset, such
/// as "center+20".
double convertCoord(const engine::Value& place, double size);
/// Draws the node and all below it in another way, texts apart; null is the usual one.
void setShader(engine::Node& node, const std::shared_ptr<const engine::Shader>& shader);
/// Lets the node sway without end.
void adrift(engine::Node& node);
/// Calls the function after the first delay, and then again and again.
void loopCallBack(engine::Node& node, double firstDelay, double interval, engine::Callback function);

}  // namespace common_util
