#pragma once

#include "engine/scene/Node.h"

namespace engine {

/// A plain rectangle in the node's colour.
class ColorLayer : public Node {
 public:
  ColorLayer(Color color, int opacity, Size size);

 protected:
  void draw(Renderer& renderer) override;
};

}  // namespace engine
