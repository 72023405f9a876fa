#pragma once

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class BubbleComp;
class PlayerComp;

/// The friend who comes along on the travel board, and what he says on the way.
class TravelFriend : public engine::Object {
 public:
  explicit TravelFriend(engine::Node& panel);

  /// Whoever is invited now.
  void show();
  void sayFarewell();
  PlayerComp& getFigure() const { return figure_; }
  bool isHere() const;

 private:
  void talk();

  engine::Node& panel_;
  PlayerComp& figure_;
  BubbleComp& bubble_;
  engine::Timer talk_;
};
