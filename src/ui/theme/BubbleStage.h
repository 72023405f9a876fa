#pragma once

#include <memory>

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

class Actor;
class BalloonDB;

/// The companion of the road with a balloon at her mouth, before the two lines that it may reach.
class BubbleStage : public engine::Object {
 public:
  /// On a panel with places for both, "panPomeli" and "panBubble", and for the lines, "panWarn".
  BubbleStage(engine::Widget& panel, const BalloonDB& balloons);

  /// As it is now; without a balloon she waits.
  void show();
  /// The balloon grows to its present size.
  void grow();
  void burst();

 private:
  void follow();
  void showLines();

  engine::Widget& panel_;
  const BalloonDB& balloons_;
  std::shared_ptr<Actor> companion_;
  std::shared_ptr<Actor> balloon_;
};
