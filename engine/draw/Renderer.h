#pragma once

#include <cstdint>

#include "engine/core/Geometry.h"
#include "engine/draw/Texture.h"

namespace engine {

enum class Blend { Normal, Additive };

/// Collects what the nodes draw and hands it to the graphics card in as few pieces as possible: neighbours
/// with the same texture and blend go together, whatever their colours are.
class Renderer {
 public:
  virtual ~Renderer() = default;

  /// Draws part of a texture (pixels from its top left corner) as the rectangle `place` of a space that
  /// `transform` leads out of. Without a texture the rectangle is plain.
  virtual void quad(const Affine& transform, const Rect& place, const Texture* texture, const Rect& area,
                    Color color, float opacity, Blend blend = Blend::Normal) = 0;

  /// The part of the design space that is visible.
  virtual const Rect& visibleArea() const = 0;
  /// What follows is only drawn inside this upright rectangle of the design space (and of the one before).
  virtual void pushScissor(const Rect& area) = 0;
  virtual void popScissor() = 0;
};

}  // namespace engine
