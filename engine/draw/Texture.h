#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"

namespace engine {

/// A picture that can be drawn. Its size is known without a graphics card; the card gets the pixels at the
/// first drawing.
class Texture {
 public:
  virtual ~Texture() = default;
  virtual Size getSize() const = 0;
  /// Replaces an area, given as RGBA bytes with straight alpha, rows from the top. For glyph pages and the
  /// like.
  virtual void update(int x, int y, int width, int height, const std::uint8_t* pixels) = 0;
};
using TexturePtr = std::shared_ptr<Texture>;

/// An empty, transparent texture.
TexturePtr makeTexture(int width, int height);

/// A picture: the whole of a texture or a part of it, in pixels from its top left corner.
struct Picture {
  TexturePtr texture;
  Rect area;

  explicit operator bool() const { return texture != nullptr; }
  Size size() const { return {area.width, area.height}; }
};

/// The picture of that path: an image file, or one that the build has packed into an atlas under this path.
/// Missing pictures are empty, with a log line for each path.
Picture loadPicture(const std::string& path);
/// Forgets the pictures that nobody uses.
void removeUnusedTextures();
/// Forgets all; nodes that show one keep it.
void removeAllTextures();

}  // namespace engine
