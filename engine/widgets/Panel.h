#pragma once

#include <optional>
#include <string>

#include "engine/draw/NineSlice.h"
#include "engine/widgets/Widget.h"

namespace engine {

/// Holds other widgets. It can have a ground, a plain colour or a picture that stretches, and can hide what
/// reaches beyond its edges.
class Panel : public Widget {
 public:
  Panel();
  void setUp(Attributes& attributes) override;

  void setBackground(Color color, int opacity = 255);
  void setBackgroundPicture(const std::string& path, const Insets& insets = {});
  void removeBackground();
  /// Upright panels only: what is cut off also takes no touches.
  void setClipping(bool clips);

  void visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
             float parentOpacity) override;

 protected:
  void draw(Renderer& renderer) override;
  bool letsTouchesIn(Vec2 world) const override;

 private:
  struct Ground {
    Color color;
    float opacity;
  };
  std::optional<Ground> ground_;
  Picture picture_;
  Insets insets_;
  bool clips_ = false;
};

}  // namespace engine
