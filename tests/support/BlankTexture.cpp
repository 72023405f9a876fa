#include "engine/draw/Texture.h"

namespace engine {
namespace {

class BlankTexture : public Texture {
 public:
  explicit BlankTexture(Size size) : size_(size) {}
  Size getSize() const override { return size_; }
  void update(int, int, int, int, const std::uint8_t*) override {}

 private:
  Size size_;
};

}  // namespace

/// Stands in until the renderer has textures.
[[gnu::weak]] TexturePtr makeTexture(int width, int height) {
  return std::make_shared<BlankTexture>(Size{static_cast<float>(width), static_cast<float>(height)});
}

}  // namespace engine
