#pragma once

#include <string>

#include "engine/draw/NineSlice.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// Shows a picture. It takes the picture's size unless it was given one of its own.
class ImageView : public Widget {
 public:
  void setUp(Attributes& attributes) override;

  /// An empty path shows nothing.
  void loadTexture(const std::string& path);
  void setPicture(Picture picture);
  const Picture& getPicture() const { return picture_; }
  /// The edges that keep their size when the picture is stretched.
  void setInsets(const Insets& insets);

 protected:
  void draw(Renderer& renderer) override;

 private:
  Picture picture_;
  Insets insets_;
};

}  // namespace engine
