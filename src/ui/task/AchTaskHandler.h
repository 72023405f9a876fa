#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// The achievements: a page of the task screen, with the points that they have brought.
class AchTaskHandler : public engine::Object {
 public:
  explicit AchTaskHandler(engine::Node& panel);
  void init();

 private:
  void showPoints();

  engine::Node& panel_;
};
