#pragma once

#include <string>
#include <string_view>

#include "engine/core/Geometry.h"

/// SVG drawings as text, put together to larger ones.
namespace svg {

/// A drawing of that size.
std::string page(engine::Size size, std::string_view content);
/// A drawing within another, with its origin at a point.
std::string place(const std::string& drawing, engine::Vec2 origin, double scale);
/// A whole drawing as large as a square allows, on its lower edge.
std::string fit(const std::string& drawing, double side);
/// A PNG file as a square.
std::string embed(const std::string& png, engine::Vec2 corner, double side);
/// Light that fades from the middle to the edges.
std::string glow(engine::Size size);
/// One line of letters round a point, with a rim behind them where its colour is given.
struct Letters {
  double size;
  std::string color;
  std::string rim;
  std::string font = "Noto Serif CJK SC";
};
std::string write(const std::string& text, engine::Vec2 middle, const Letters& letters);
/// How wide such a line is.
double widthOf(const std::string& text, double size);

}  // namespace svg
