#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/draw/Png.h"

struct Cutting;

/// An SVG drawing, or one of its groups, with the point that it hangs on.
class Drawing {
 public:
  /// A whole drawing hangs on its origin.
  explicit Drawing(const std::string& svg);
  /// A whole drawing that hangs on the middle of its lower edge.
  static Drawing onItsFoot(const std::string& svg, float size = 1);
  /// The group of that id, which hangs on a point of the drawing.
  Drawing(const std::string& svg, const std::string& group, engine::Vec2 pivot);
  engine::Size getSize() const { return size_; }

 private:
  friend class Canvas;
  friend Cutting cutOut(const Drawing& drawing, float density);
  std::shared_ptr<void> handle_;
  std::string group_;
  engine::Rect page_;
  engine::Size size_;  // what the file says, whatever its page measures
  engine::Vec2 pivot_;
};

/// A transparent picture to draw on.
class Canvas {
 public:
  Canvas(int width, int height);
  /// `place` leads from the drawing's units, y downwards from its pivot, to pixels.
  void draw(const Drawing& drawing, const engine::Affine& place);
  engine::Image getImage() const;

 private:
  std::shared_ptr<void> surface_;
};

/// A drawing's pixels without the clear ones around them.
struct Cutting {
  engine::Image image;
  engine::Vec2 pivot;  // from the upper left corner, in pixels
};
/// `density` is the pixels to a unit of the drawing.
Cutting cutOut(const Drawing& drawing, float density);
