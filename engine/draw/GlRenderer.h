#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/draw/Programs.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Shader.h"

namespace engine {

/// Draws with OpenGL ES 2. What shares a texture and a blend goes to the card together, whatever its colours
/// are and unless something lies between; what lies outside the visible area doesn't go there at all.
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
  using Quad = std::array<Vertex, 4>;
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
  struct Edges {
    float left;
    float bottom;
    float right;
    float top;
  };
  /// Quads that are drawn together.
  struct Batch {
    State state;
    Edges edges;  // around all of them
    std::size_t first = 0;
    std::size_t count = 0;
  };
  void fillMask(Mask::Use use, int depth);
  void addToBatch(const Edges& quad);
  void sortByBatch();
  /// Only what differs from the state before.
  void apply(const State& state, const State* before, bool flipped);
  void applyScissor(const Rect& scissor, bool flipped);
  void applyMask(const Mask& mask);
  void draw(const Batch& batch);

  Programs& programs_;
  Rect visibleArea_;
  Size pixels_;
  Vec2 corner_;
  std::vector<Quad> quads_;
  std::vector<std::size_t> owners_;  // each quad's batch
  std::vector<Quad> sorted_;
  std::vector<Batch> batches_;
  std::vector<Rect> scissors_;
  std::vector<Shader> shaders_;
  State state_;
  unsigned buffer_ = 0;
  std::size_t reached_ = 0;  // the quad at which the card's indices start
};

}  // namespace engine
