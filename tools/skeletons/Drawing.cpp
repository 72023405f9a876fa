/*
 * Reads SVG text with librsvg, renders it through Cairo and hands out plain RGBA pixels. A drawing
 * keeps three measures apart: the size its file states, the page in drawing units and the pivot
 * that is put where the caller wants it. Cutting renders the page on a canvas just large enough,
 * then trims the clear border and moves the pivot along, so that the smaller picture still hangs
 * on the same point.
 */
#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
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
  // Copies of a drawing share this handle, and the last of them releases it.
  handle_ = {rsvg_handle_new_from_data(bytes, svg.size(), &error),
             [](void* handle) { g_object_unref(handle); }};
  if (!handle_) throw engine::Error(std::string("a drawing is broken: ") + error->message);
  RsvgRectangle page{};
  RsvgLength width{};
  RsvgLength height{};
  gboolean hasWidth = FALSE;
  gboolean hasHeight = FALSE;
  gboolean hasPage = FALSE;
  rsvg_handle_get_intrinsic_dimensions(handleOf(handle_), &hasWidth, &width, &hasHeight, &height, &hasPage,
                                       &page);
  // Canvas::draw() scales by page over size, so it needs all three.
  if (!hasPage || !hasWidth || !hasHeight)
    throw engine::Error("a drawing lacks its width, height or viewBox");
  page_ = {static_cast<float>(page.x), static_cast<float>(page.y), static_cast<float>(page.width),
           static_cast<float>(page.height)};
  size_ = {static_cast<float>(width.length), static_cast<float>(height.length)};
}

// Scales the page but not the stated size, so that Canvas::draw() enlarges by their ratio. A
// viewBox of 0 0 64 64 at size 2 becomes a page of 128 by 128 that hangs on (64, 128).
Drawing Drawing::onItsFoot(const std::string& svg, float size) {
  Drawing drawing(svg);
  engine::Rect& page = drawing.page_;
  page = {page.x * size, page.y * size, page.width * size, page.height * size};
  drawing.pivot_ = {page.x + page.width / 2, page.y + page.height};
  return drawing;
}

Drawing::Drawing(const std::string& svg, const std::string& group, engine::Vec2 pivot) : Drawing(svg) {
  // librsvg looks groups up by their id with a leading #. Asking for it here makes a misspelt id
  // fail at once instead of leaving an empty picture.
  group_ = "#" + group;
  pivot_ = pivot;
  if (!rsvg_handle_has_sub(handleOf(handle_), group_.c_str()))
    throw engine::Error("a drawing lacks " + group_);
}

Canvas::Canvas(int width, int height)
    : surface_(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height),
               [](void* surface) { cairo_surface_destroy(static_cast<cairo_surface_t*>(surface)); }) {}

void Canvas::draw(const Drawing& drawing, const engine::Affine& place) {
  cairo_t* pen = cairo_create(surfaceOf(surface_));
  const cairo_matrix_t matrix{place.a, place.b, place.c, place.d, place.tx, place.ty};
  cairo_set_matrix(pen, &matrix);
  // Cairo applies the last step first: a point is scaled from the stated size to page units, then
  // moved so that the pivot is the origin, then placed. With a page of 64 at 0, a stated size of
  // 128 and the pivot at (32, 64), the point (64, 128) becomes (32, 64), then (0, 0), and lands on
  // `tx`, `ty`.
  cairo_translate(pen, drawing.page_.x - drawing.pivot_.x, drawing.page_.y - drawing.pivot_.y);
  cairo_scale(pen, drawing.page_.width / drawing.size_.width, drawing.page_.height / drawing.size_.height);
  const RsvgRectangle whole{0, 0, drawing.size_.width, drawing.size_.height};
  const char* group = drawing.group_.empty() ? nullptr : drawing.group_.c_str();
  // A null group draws everything. A named one keeps its place within the whole drawing, so its
  // pivot can be given in the drawing's coordinates.
  rsvg_handle_render_layer(handleOf(drawing.handle_), pen, group, &whole, nullptr);
  cairo_destroy(pen);
}

engine::Image Canvas::getImage() const {
  cairo_surface_t* surface = surfaceOf(surface_);
  // Cairo may hold back drawing until the flush, so the pixels are read only after it.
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
        // Divides the alpha out again, rounded to the nearest: a part of 64 under alpha 128
        // becomes 128. Clear pixels get 0, which also avoids dividing by zero.
        const std::uint32_t part = row[x] >> shift & 255U;
        image.pixels.push_back(static_cast<std::uint8_t>(alpha > 0 ? (part * 255 + alpha / 2) / alpha : 0));
      }
      image.pixels.push_back(static_cast<std::uint8_t>(alpha));
    }
  }
  return image;
}

Cutting cutOut(const Drawing& drawing, float density) {
  const engine::Rect& page = drawing.page_;
  const engine::Vec2 pivot{(drawing.pivot_.x - page.x) * density, (drawing.pivot_.y - page.y) * density};
  Canvas canvas(static_cast<int>(std::ceil(page.width * density)),
                static_cast<int>(std::ceil(page.height * density)));
  canvas.draw(drawing, {density, 0, 0, density, pivot.x, pivot.y});
  const engine::Image whole = canvas.getImage();

  // The bounds start inside out, so that the first visible pixel sets all four. `right` and
  // `bottom` lie one past the last visible pixel.
  int left = whole.width;
  int top = whole.height;
  int right = 0;
  int bottom = 0;
  const auto at = [&whole](int x, int y) { return static_cast<std::ptrdiff_t>((y * whole.width + x) * 4); };
  for (int y = 0; y < whole.height; ++y) {
    for (int x = 0; x < whole.width; ++x) {
      if (whole.pixels[static_cast<std::size_t>(at(x, y) + 3)] == 0) continue;
      left = std::min(left, x);
      right = std::max(right, x + 1);
      top = std::min(top, y);
      bottom = std::max(bottom, y + 1);
    }
  }
  // Any visible pixel makes `right` at least 1, so 0 means that nothing shows. One clear pixel
  // stands in, so that no picture is without area.
  if (right == 0) return {{1, 1, {0, 0, 0, 0}}, {}};
  Cutting cutting{{right - left, bottom - top, {}},
                  pivot - engine::Vec2{static_cast<float>(left), static_cast<float>(top)}};
  for (int y = top; y < bottom; ++y) {
    cutting.image.pixels.insert(cutting.image.pixels.end(), whole.pixels.begin() + at(left, y),
                                whole.pixels.begin() + at(right, y));
  }
  return cutting;
}
