/*
 * Turns PNG files in memory into RGBA images and back through libpng's simplified interface; a
 * failure gives no image or an empty string.
 */
#include "engine/draw/Png.h"

#include <png.h>

namespace engine {
namespace {

constexpr unsigned kLargestSide = 8192;

}  // namespace

std::optional<Image> readPng(std::string_view file, bool withPixels) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return std::nullopt;
  Image image;
  // The header alone gives the size, so a side that is too long is turned down before any room is
  // made for the pixels, which take four bytes each.
  if (png.width <= kLargestSide && png.height <= kLargestSide) {
    png.format = PNG_FORMAT_RGBA;
    image.width = static_cast<int>(png.width);
    image.height = static_cast<int>(png.height);
    if (!withPixels) {
      png_image_free(&png);
      return image;
    }
    image.pixels.resize(PNG_IMAGE_SIZE(png));
    if (png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) return image;
  }
  // A picture that is too large still holds libpng's reading state here.
  png_image_free(&png);
  return std::nullopt;
}

std::string writePng(const Image& image) {
  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(image.width);
  png.height = static_cast<png_uint_32>(image.height);
  png.format = PNG_FORMAT_RGBA;
  png_alloc_size_t size = 0;
  // Without a buffer this call only finds out the size; the second one fills the string.
  if (!png_image_write_to_memory(&png, nullptr, &size, 0, image.pixels.data(), 0, nullptr)) return {};
  std::string file(size, '\0');
  if (!png_image_write_to_memory(&png, file.data(), &size, 0, image.pixels.data(), 0, nullptr)) return {};
  file.resize(size);
  return file;
}

}  // namespace engine
