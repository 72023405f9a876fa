#pragma once

#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"

namespace engine {

class Shader;

enum class Blend { Normal, Additive };

/// Takes what the nodes draw, from the lowest to the topmost.
class Renderer {
 public:
  virtual ~Renderer() = default;

  /// Draws part of a texture (pixels from its top left corner; a negative width or height mirrors it) as the
  /// rectangle `place` of the space that `transform` leads out of. Without a texture the rectangle is plain.
  virtual void quad(const Affine& transform, const Rect& place, Texture* texture, const Rect& area,
                    Color color, float opacity, Blend blend = Blend::Normal) = 0;

  /// The part of the design space that can be seen.
  virtual const Rect& getVisibleArea() const = 0;

  /// What follows only shows inside this upright rectangle of the design space, and inside the one before.
  virtual void pushScissor(const Rect& area) = 0;
  virtual void popScissor() = 0;

  /// What is drawn until `endMask` doesn't show: where it is more opaque than the threshold it makes up a
  /// mask. What follows shows only inside the mask, or only outside an inverted one, until `removeMask`.
  virtual void beginMask(float threshold, bool inverted) = 0;
  virtual void endMask() = 0;
  virtual void removeMask() = 0;

  /// What follows is drawn by a shader of its own; null goes back to the usual one.
  virtual void setShader(const Shader* shader) = 0;
};

}  // namespace engine
