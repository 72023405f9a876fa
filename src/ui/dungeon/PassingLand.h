#pragma once

#include <memory>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// The landscape that passes behind those who walk through the main dungeon, without end.
class PassingLand : public engine::Object {
 public:
  /// The panel holds the ground, pictures side by side, and two panels of things that stand along the road.
  explicit PassingLand(engine::Node& panel);

  /// Begins anew with the land of a stage.
  void start(int stage);

 private:
  void moveGround(const std::string& picture);
  void moveThings(engine::Widget& panel, float from);

  int stage_ = 0;
  std::shared_ptr<engine::Widget> panBgGrp_;
  std::shared_ptr<engine::Widget> panDesContent1_;
  std::shared_ptr<engine::Widget> panDesContent2_;
  float firstPlace_ = 0;  // of the first panel of things, in the layout
};
