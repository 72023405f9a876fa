#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Node;
}

/// Below the travel board: its level, what a roll costs, and the three boxes that rolls bring.
class TravelFoot : public engine::Object {
 public:
  explicit TravelFoot(engine::Node& panel);

  void show();
  void showVitality();
  void showDots();
  /// The last of those that can be taken opens by itself.
  void openWaitingBox();

 private:
  void openBox(int box);
  void playBox(int box);

  engine::Node& panel_;
};
