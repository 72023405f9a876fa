#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <cmath>

#include "engine/core/Guard.h"

namespace {

RsvgHandle* handleOf(const std::shared_ptr<void>& pointer) { return static_cast<RsvgHandle*>(pointer.get()); }

cairo_surface_t* surfaceOf(const std::shared_ptr<void>& pointer) {
  return static_cast<cairo_surface_t*>(pointer.get());
}

}  // namespace

Drawing::Drawing(const std::string& svg) {
  GError* error = nullptr;
  const auto* bytes = reinterpret_cast<const guint8*>(svg.data());
  handle_ = {rsvg_handle_new_from_data(bytes, svg.size(), &error),
             [](void* handle) { g_object_unref(handle); }};
  if (!handle_) throw engine::Error(std::string("a drawing is broken: ") + error->message);
  RsvgRectangle box{};
  gboolean hasBox = FALSE;
  rsvg_handle_get_intrinsic_dimensions(handleOf(handle_), nullptr, nullptr, nullptr, nullptr, &hasBox, &box);
  if (!hasBox) throw engine::Error("a drawing has no viewBox");
  pivot_ = {static_cast<float>(-box.x), static_cast<float>(-box.y)};
  size_ = {static_cast<float>(box.width), static_cast<float>(box.height)};
}

Canvas::Canvas(int width, int height)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
               [](void* surface) { cairo_surface_destroy(static_cast<cairo_surface_t*>(surface)); }) {}

void Canvas::draw(const Drawing& drawing, const engine::Affine& place) {
  cairo_t* pen = cairo_create(surfaceOf(surface_));
  const cairo_matrix_t matrix{place.a, place.b, place.c, place.d, place.tx, place.ty};
  cairo_set_matrix(pen, &matrix);
  const RsvgRectangle box{-drawing.pivot_.x, -drawing.pivot_.y, drawing.size_.width, drawing.size_.height};
  rsvg_handle_render_document(handleOf(drawing.handle_), pen, &box, nullptr);
  cairo_destroy(pen);
}

engine::Image Canvas::getImage() const {
  cairo_surface_t* surface = surfaceOf(surface_);
  cairo_surface_flush(surface);
  engine::Image image{cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface), {}};
  const auto stride = static_cast<std::size_t>(cairo_image_surface_get_stride(surface));
  const unsigned char* rows = cairo_image_surface_get_data(surface);
  // Cairo keeps colours multiplied by their alpha, in one number a pixel.
  for (int y = 0; y < image.height; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(rows + stride * static_cast<std::size_t>(y));
    for (int x = 0; x < image.width; ++x) {
      const std::uint32_t alpha = row[x] >> 24U;
      for (const unsigned shift : {16U, 8U, 0U}) {
        const std::uint32_t part = row[x] >> shift & 255U;
        image.pixels.push_back(static_cast<std::uint8_t>(alpha > 0 ? (part * 255 + alpha / 2) / alpha : 0));
      }
      image.pixels.push_back(static_cast<std::uint8_t>(alpha));
    }
  }
  return image;
}
