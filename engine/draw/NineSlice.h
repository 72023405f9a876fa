#pragma once

#include "engine/draw/Picture.h"
#include "engine/scene/Node.h"

namespace engine {

/// How much of a picture's edges keeps its size when the picture is stretched, in design units; and how far
/// the picture reaches beyond what it is stretched over, with its shadow.
struct Insets {
  float left = 0;
  float top = 0;
  float right = 0;
  float bottom = 0;
  float room = 0;

  bool operator==(const Insets&) const = default;
};

/// Draws a picture as a rectangle of any size without stretching its corners.
void drawStretched(Renderer& renderer, const Affine& transform, Size size, const Picture& picture,
                   const Insets& insets, Color color, float opacity);

/// A frame, a button's face or another picture that fills the node's content size.
class NineSlice : public Node {
 public:
  NineSlice(Picture picture, const Insets& insets);

  void setPicture(Picture picture, const Insets& insets);

 protected:
  void draw(Renderer& renderer) override;

 private:
  Picture picture_;
  Insets insets_;
};

}  // namespace engine
