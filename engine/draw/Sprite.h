#pragma once

#include <string>

#include "engine/draw/Picture.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Node.h"

namespace engine {

/// Shows a picture, at first in its own size; a content size of its own stretches it.
class Sprite : public Node {
 public:
  explicit Sprite(const std::string& path = {});
  explicit Sprite(Picture picture);

  /// Takes the picture's size as well.
  void setPicture(Picture picture);
  const Picture& getPicture() const { return picture_; }
  void setFlipped(bool horizontally, bool vertically);
  void setBlend(Blend blend);

 protected:
  void draw(Renderer& renderer) override;

 private:
  Picture picture_;
  bool flippedX_ = false;
  bool flippedY_ = false;
  Blend blend_ = Blend::Normal;
};

}  // namespace engine
