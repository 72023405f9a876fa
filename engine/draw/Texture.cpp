#include "engine/draw/Texture.h"

#include <GLES2/gl2.h>

#include <string_view>

namespace engine {
namespace {

/// Cards may keep smaller copies only of textures whose sides are powers of two.
bool canShrink() {
  const auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  return extensions && std::string_view(extensions).find("GL_OES_texture_npot") != std::string_view::npos;
}

}  // namespace

Texture::Texture(int width, int height) : width_(width), height_(height) {}

Texture::~Texture() {
  if (id_ != 0) glDeleteTextures(1, &id_);
}

void Texture::update(int x, int y, int width, int height, const std::uint8_t* pixels) {
  const std::size_t size = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
  Update update{x, y, width, height, std::vector<std::uint8_t>(size)};
  for (std::size_t i = 0; i < size; i += 4) {
    const unsigned alpha = pixels[i + 3];
    if (alpha == 0) continue;
    for (std::size_t channel = i; channel < i + 3; ++channel) {
      update.pixels[channel] =
          alpha == 255 ? pixels[channel] : static_cast<std::uint8_t>((pixels[channel] * alpha + 127) / 255);
    }
    update.pixels[i + 3] = pixels[i + 3];
  }
  updates_.push_back(std::move(update));
}

void Texture::setRepeating(bool repeating) {
  wrapStale_ |= repeating_ != repeating;
  repeating_ = repeating;
}

unsigned Texture::getCardId() {
  bind();
  return id_;
}

void Texture::bind() {
  const bool isNew = id_ == 0;
  if (isNew) glGenTextures(1, &id_);
  glBindTexture(GL_TEXTURE_2D, id_);
  if (isNew) {
    const bool whole =
        !updates_.empty() && updates_.front().width == width_ && updates_.front().height == height_;
    const std::vector<std::uint8_t> blank(
        whole ? 0 : static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_) * 4);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 whole ? nullptr : blank.data());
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
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
  }
  updates_.clear();
}

}  // namespace engine
