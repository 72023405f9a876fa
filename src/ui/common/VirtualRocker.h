#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Node.h"

/// A joystick for a whole screen: it stands where the finger comes down, and shows once the finger drags.
/// Lies in the screen at z 100; widgets keep their touches.
class VirtualRocker : public engine::Node {
 public:
  struct Hooks {
    engine::Callback onRockBegan = {};
    /// In every frame while the finger drags: how far the knob is off the middle.
    engine::Handler<void(engine::Vec2 vec, double dt)> onRock = {};
    /// Without a place when the finger only tapped.
    engine::Handler<void(std::optional<engine::Vec2> vec)> onRockerRelease = {};
  };
  explicit VirtualRocker(Hooks hooks);
  /// Lets go without telling anybody.
  void stopRocker();

 private:
  void began(engine::Vec2 start);
  void rocked(const engine::Touch& touch);
  void ended();

  Hooks hooks_;
  std::shared_ptr<engine::Node> board_;
  std::shared_ptr<engine::Node> knob_;
  std::shared_ptr<engine::Node> edge_;
  float radius_ = 0;
  std::optional<engine::Vec2> vec_;
  engine::Timer rocking_;
};
