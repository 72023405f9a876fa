#pragma once

#include "engine/core/Object.h"
#include "ui/theme/Swing.h"

namespace engine {
class Widget;
}

/// The dial of a cast: the nearer the pointer is to the mark when the player taps, the better.
class CastDial : public engine::Object {
 public:
  /// On a widget with a "target" and a "pointer", which runs from its one end to the other.
  explicit CastDial(engine::Widget& dial);

  /// With the mark somewhere else.
  void begin();
  /// What a cast is worth now.
  int getScore() const;

 private:
  void move(double dt);
  float placeOf(double units) const;

  engine::Widget& dial_;
  Swing pointer_;
  int mark_ = 0;
};
