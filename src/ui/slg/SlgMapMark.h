#pragma once

#include <memory>

namespace engine {
class Widget;
}

/// The frame round what the player has tapped or jumped to on the world map, and the finger above it.
class SlgMapMark {
 public:
  SlgMapMark(engine::Widget& frame, engine::Widget& finger);

  /// Shows for a moment; a finger that points elsewhere goes.
  void flash(int tile, int size);
  /// Pulses until something else is marked.
  void pulse(int tile, int size);
  void pointAt(int tile, int size);

 private:
  void place(int tile, int size);

  engine::Widget& frame_;
  engine::Widget& finger_;
};
