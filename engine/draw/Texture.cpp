/*
 * Collects pixels in main memory and sends them to the graphics card when the texture is bound.
 * `update` multiplies colours by alpha and queues the area; `bind` makes the card's texture the
 * first time, then sends the queue in order, so that later areas cover earlier ones, and empties
 * it. Only `bind`, `getCardId` and the destructor of a texture once bound need an OpenGL context.
 */
#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>
#include <string_view>

namespace engine {
namespace {

/// Cards may keep smaller copies only of textures whose sides are powers of two.
bool canShrink() {
  const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  return extensions && std::string_view(extensions).find("GL_OES_texture_npot") != std::string_view::npos;
}

/// A picture half as wide and high. Each pixel is the mean of four.
std::vector<std::uint8_t> halve(const std::vector<std::uint8_t>& pixels, int width, int height) {
  // Positions past the last row or column fall back on it, so a side of one pixel is averaged with
  // itself. An odd side loses its last line: 5 pixels become 2, as the card expects.
  const auto at = [&](int x, int y) {
    return pixels.data() +
           (static_cast<std::ptrdiff_t>(std::min(y, height - 1)) * width + std::min(x, width - 1)) * 4;
  };
  std::vector<std::uint8_t> half;
  half.reserve(pixels.size() / 4 + 4);
  for (int y = 0; y < std::max(height, 2) - 1; y += 2) {
    for (int x = 0; x < std::max(width, 2) - 1; x += 2) {
      for (int channel = 0; channel < 4; ++channel) {
        const int sum =
            at(x, y)[channel] + at(x + 1, y)[channel] + at(x, y + 1)[channel] + at(x + 1, y + 1)[channel];
        half.push_back(static_cast<std::uint8_t>((sum + 2) / 4));
      }
    }
  }
  return half;
}

/// All of them, down to a single pixel. Drivers that make them themselves can take a tenth of a second.
void sendSmallerCopies(std::vector<std::uint8_t> pixels, int width, int height) {
  // The row must reach 1 by 1, or the card treats the texture as incomplete: 5 by 3 gives 2 by 1,
  // then 1 by 1. `halve` needs the old size, so the sides shrink after it.
  for (int level = 1; width > 1 || height > 1; ++level) {
    pixels = halve(pixels, width, height);
    width = std::max(width / 2, 1);
    height = std::max(height / 2, 1);
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
  }
}

}  // namespace

Texture::Texture(int width, int height) : width_(width), height_(height) {}

Texture::~Texture() {
  if (id_ != 0) glDeleteTextures(1, &id_);
}

void Texture::update(int x, int y, int width, int height, std::vector<std::uint8_t> pixels) {
  bool isOpaque = true;
  for (std::size_t i = 0; i < pixels.size(); i += 4) {
    const unsigned alpha = pixels[i + 3];
    if (alpha == 255) continue;
    isOpaque = false;
    for (std::size_t channel = i; channel < i + 3; ++channel) {
      // Adding 127 rounds to the nearest: 200 at alpha 128 gives 25727 / 255 = 100.
      pixels[channel] = static_cast<std::uint8_t>((pixels[channel] * alpha + 127) / 255);
    }
  }
  const bool isWhole = width == width_ && height == height_;
  // Replacing a part can take opacity away but not bring it back, since the rest may still be
  // transparent.
  opaque_ = isOpaque && (isWhole || opaque_);
  updates_.push_back({x, y, width, height, std::move(pixels)});
}

void Texture::setRepeating(bool repeating) {
  wrapStale_ |= repeating_ != repeating;
  repeating_ = repeating;
}

unsigned Texture::getCardId() {
  // There is no number before the first `bind`. The texture stays bound afterwards.
  bind();
  return id_;
}

void Texture::bind() {
  const bool isNew = id_ == 0;
  if (isNew) glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  if (isNew) {
    // Memory that the card gets without pixels has undefined contents, so blank ones are sent
    // unless the first update covers everything.
    const bool whole =
        !updates_.empty() && updates_.front().width == width_ && updates_.front().height == height_;
    const std::vector<std::uint8_t> blank(
        whole ? 0 : static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_) * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 whole ? nullptr : blank.data());
    // The default filter wants smaller copies, and without them the texture would be incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
  }
  if (wrapStale_) {
    const GLint wrap = repeating_ ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    wrapStale_ = false;
  }
  for (const Update& update : updates_) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, update.x, update.y, update.width, update.height, GL_RGBA,
                    GL_UNSIGNED_BYTE, update.pixels.data());
  }
  if (shrinkable_ && !updates_.empty() && canShrink()) {
    // The copies are made from the last update alone, with the size of the whole texture, so that
    // update has to cover all of it.
    sendSmallerCopies(updates_.back().pixels, width_, height_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  }
  updates_.clear();
}

}  // namespace engine
