/*
 * Turns an RGBA picture into the bytes of a PNG file with a palette of its own. libimagequant
 * chooses the colours and gives the pixels their indexes, then libpng packs indexes and palette.
 */
#include "SmallPng.h"

#include <libimagequant.h>
#include <png.h>

#include <memory>

#include "engine/core/Guard.h"

namespace {

// Ties an object of the C library to its destroy function, so that it is freed on an exception
// too. Null is refused here.
template <class T>
std::unique_ptr<T, void (*)(T*)> owned(T* object, void (*destroy)(T*)) {
  if (!object) throw engine::Error("a picture's colours can't be chosen");
  return {object, destroy};
}

}  // namespace

std::string writeSmallPng(const engine::Image& image) {
  const auto options = owned(liq_attr_create(), liq_attr_destroy);
  liq_set_speed(options.get(), 5);
  const auto source =
      owned(liq_image_create_rgba(options.get(), image.pixels.data(), image.width, image.height, 0),
            liq_image_destroy);
  liq_result* chosen = nullptr;
  // Null makes owned() throw for a failed choice as well.
  if (liq_image_quantize(source.get(), options.get(), &chosen) != LIQ_OK) chosen = nullptr;
  const auto result = owned(chosen, liq_result_destroy);
  liq_set_dithering_level(result.get(), 0.5F);
  // One byte a pixel, an index into the palette.
  std::string pixels(static_cast<std::size_t>(image.width) * static_cast<std::size_t>(image.height), '\0');
  liq_write_remapped_image(result.get(), source.get(), pixels.data(), pixels.size());
  const liq_palette* palette = liq_get_palette(result.get());

  png_image png{};
  png.version = PNG_IMAGE_VERSION;
  png.width = static_cast<png_uint_32>(image.width);
  png.height = static_cast<png_uint_32>(image.height);
  png.format = PNG_FORMAT_RGBA_COLORMAP;
  png.colormap_entries = palette->count;
  // An upper bound; the writer puts the true length into size, to which the string is cut.
  std::string file(PNG_IMAGE_PNG_SIZE_MAX(png), '\0');
  png_alloc_size_t size = file.size();
  if (!png_image_write_to_memory(&png, file.data(), &size, 0, pixels.data(), 0, palette->entries))
    throw engine::Error("a picture can't be written");
  file.resize(size);
  return file;
}
