#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// A layer of a landscape that passes by to the left, so many units a second: its panels lie side by side and
/// follow each other without end.
class DriftingLayer : public engine::Object {
 public:
  DriftingLayer(engine::Node& layer, float speed);

 private:
  void drift(float way);

  engine::Node& layer_;
};
