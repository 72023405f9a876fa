#pragma once

#include "engine/core/Object.h"

namespace engine {
class Widget;
}

/// Shows at the edge of the screen where the player's castle lies, and how long a march there takes. A tap
/// leads to it.
class CastlePointer : public engine::Object {
 public:
  /// `frame` is where it may stand; at its lower edge only while `cover` isn't there.
  CastlePointer(engine::Widget& frame, const engine::Widget& cover);

  void update();

 private:
  engine::Widget& frame_;
  const engine::Widget& cover_;
  engine::Widget& pointer_;
};
