#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// The ways from the main dungeon to what belongs to it, in a row without gaps.
class DupButtons : public engine::Object {
 public:
  explicit DupButtons(engine::Node& row);
  void show();

 private:
  bool showAwards();
  bool showGift();
  bool showTask();

  engine::Node& row_;
};
