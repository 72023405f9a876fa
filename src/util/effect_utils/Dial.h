#pragma once

#include "util/effect_utils/MoveEffect.h"

namespace engine {
class Node;
}

/// Turns a wheel, ever forward, until it stops at an angle.
class Dial : public MoveEffect {
 public:
  /// Degrees.
  struct Args {
    double from = 0;
    double to = 0;
    double dur = 0;  // when it stops at the latest; 0 sets no limit
    int count = 4;   // whole turns before it stops
    /// Speeds in degrees a second. The open segment lasts until the angle is right.
    std::vector<VeloTimeModel::Vertex> vertList = {{1.0, 720}, {std::nullopt, 720}, {4.0, 45}, {4.0, 0}};
  };

  Dial(engine::Node& wheel, Args args, engine::Callback callback = {});

 private:
  void execute_() override;
  void updateView_(double steps, double lastSteps) override;
  void endView_() override;

  engine::Weak<engine::Node> wheel_;
  Args args_;
};
