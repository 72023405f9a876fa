#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/draw/Png.h"

/// An SVG drawing whose origin is the point that it hangs on.
class Drawing {
 public:
  explicit Drawing(const std::string& svg);

  /// From the upper left corner to the right and down, in the drawing's units.
  engine::Vec2 getPivot() const { return pivot_; }
  engine::Size getSize() const { return size_; }

 private:
  friend class Canvas;
  std::shared_ptr<void> handle_;
  engine::Vec2 pivot_;
  engine::Size size_;
};

/// A transparent picture to draw on.
class Canvas {
 public:
  Canvas(int width, int height);
  /// `place` leads from the drawing's units, y downwards, to pixels.
  void draw(const Drawing& drawing, const engine::Affine& place);
  engine::Image getImage() const;

 private:
  std::shared_ptr<void> surface_;
};
