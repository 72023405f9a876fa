#pragma once

#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "util/Hold.h"

namespace engine {
class Node;
}

/// The way of a figure, from point to point of its parent.
struct Walk {
  std::vector<engine::Vec2> points;
  float velocity = 300;           // in units a second
  engine::Node* spine = nullptr;  // turns to where it goes; null for nobody
  engine::Handler<void(engine::Vec2 point, double seconds)> setOff = {};  // before each part of the way
  engine::Handler<void(std::size_t)> reached = {};                        // each point, by its index
  engine::Callback arrived = {};
  Hold hold = {};  // as long as the figure walks
};

/// Lets a figure walk. Its next walk replaces this one, and nothing of it is left when the figure goes.
void walk(engine::Node& figure, Walk way);
/// It stays where it is and never arrives.
void stopWalk(engine::Node& figure);
bool isWalking(const engine::Node& figure);

/// The figure looks to the left or to the right.
void turnFigure(engine::Node& figure, bool left);
