#pragma once

#include "engine/core/Object.h"

namespace engine {
class Node;
}

/// How a member's figure looks on the league's ground: he stands there alone, or sits with another one amid
/// lights. A part of a `ui/league/member.xml`.
class CpPose : public engine::Object {
 public:
  explicit CpPose(engine::Node& figure) : figure_(figure) {}

  /// 1 male, 2 female.
  void sit(int sex);
  void stand();
  void turn(bool left);

 private:
  void show(bool isSeated, int sex);

  engine::Node& figure_;
};
