#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

/// Pixels that can be drawn. The graphics card gets them when they are first used, so textures can be made
/// and measured without one.
class Texture {
 public:
  /// Starts transparent.
  Texture(int width, int height);
  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  Size getSize() const { return {static_cast<float>(width_), static_cast<float>(height_)}; }
  /// Replaces an area, given as RGBA bytes with straight alpha, rows from the top.
  void update(int x, int y, int width, int height, std::vector<std::uint8_t> pixels);
  /// Nothing shows through any of its pixels.
  bool isOpaque() const { return opaque_; }
  /// Areas may reach beyond the edges, and then the picture repeats.
  void setRepeating(bool repeating);
  /// Looks smooth when it is drawn much smaller than it is. Only for pictures that are replaced as a whole.
  void setShrinkable() { shrinkable_ = true; }

  /// For the renderer: makes the card draw with this texture.
  void bind();
  /// For the renderer: the card's own number of the texture.
  unsigned getCardId();

 private:
  struct Update {
    int x;
    int y;
    int width;
    int height;
    std::vector<std::uint8_t> pixels;  // colours multiplied by their alpha
  };

  int width_;
  int height_;
  bool opaque_ = false;
  bool repeating_ = false;
  bool shrinkable_ = false;
  bool wrapStale_ = true;
  unsigned id_ = 0;
  std::vector<Update> updates_;
};
using TexturePtr = std::shared_ptr<Texture>;

}  // namespace engine
