#pragma once

#include <cstdint>
#include <vector>

#include "engine/draw/Programs.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Shader.h"

namespace engine {

/// Draws with OpenGL ES 2. Neighbours that share a texture and a blend go to the card together, whatever
/// their colours are; what lies outside the visible area doesn't go there at all.
class GlRenderer : public Renderer {
 public:
  explicit GlRenderer(Programs& programs) : programs_(programs) {}
  ~GlRenderer() override;

  /// Starts a picture of this part of the design space, `pixels` large, with its lower left corner there.
  void begin(const Rect& visibleArea, Size pixels, Vec2 corner = {});
  /// Hands everything to the card. Pictures for a texture stand upside down there, hence `flipped`.
  void finish(bool flipped = false);

  void quad(const Affine& transform, const Rect& place, Texture* texture, const Rect& area, Color color,
            float opacity, Blend blend) override;
  const Rect& getVisibleArea() const override { return visibleArea_; }
  void pushScissor(const Rect& area) override;
  void popScissor() override;
  void beginMask(float threshold, bool inverted) override;
  void endMask() override;
  void removeMask() override;
  void setShader(const Shader* shader) override;

 private:
  struct Vertex {
    float x;
    float y;
    float u;
    float v;
    std::uint32_t color;
  };
  /// What the card does with the mask: only draw where it has a certain depth, or raise or lower it there.
  struct Mask {
    enum class Use { Test, Raise, Lower } use = Use::Test;
    int depth = 0;
    float threshold = 0;
    bool operator==(const Mask&) const = default;
  };
  /// Everything that neighbours must share to be drawn together.
  struct State {
    Texture* texture = nullptr;
    Blend blend = Blend::Normal;
    Rect scissor;
    Mask mask;
    int shader = -1;
    bool operator==(const State&) const = default;
  };
  struct Batch {
    State state;
    std::size_t first;
    std::size_t count;
  };
  void fillMask(Mask::Use use, int depth);
  void draw(const Batch& batch, bool flipped);
  void applyMask(const Mask& mask);

  Programs& programs_;
  Rect visibleArea_;
  Size pixels_;
  Vec2 corner_;
  std::vector<Vertex> vertices_;
  std::vector<Batch> batches_;
  std::vector<Rect> scissors_;
  std::vector<Shader> shaders_;
  State state_;
  unsigned buffer_ = 0;
};

}  // namespace engine
