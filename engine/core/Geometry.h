#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace engine {

struct Vec2 {
  float x = 0;
  float y = 0;

  bool operator==(const Vec2&) const = default;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  friend Vec2 operator*(Vec2 a, float factor) { return {a.x * factor, a.y * factor}; }
  float length() const { return std::hypot(x, y); }
};

struct Size {
  float width = 0;
  float height = 0;

  bool operator==(const Size&) const = default;
};

struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  bool operator==(const Rect&) const = default;
  bool contains(Vec2 point) const {
    return point.x >= x && point.x < x + width && point.y >= y && point.y < y + height;
  }
  bool intersects(const Rect& other) const {
    return x < other.x + other.width && other.x < x + width && y < other.y + other.height &&
           other.y < y + height;
  }
};

struct Color {
  std::uint8_t r = 255;
  std::uint8_t g = 255;
  std::uint8_t b = 255;

  bool operator==(const Color&) const = default;
  /// The colour of a white thing tinted by both.
  friend Color operator*(Color one, Color other) {
    const auto part = [](int x, int y) { return static_cast<std::uint8_t>(x * y / 255); };
    return {part(one.r, other.r), part(one.g, other.g), part(one.b, other.b)};
  }
};

/// A transform of the plane: x' = a x + c y + tx, y' = b x + d y + ty.
struct Affine {
  float a = 1;
  float b = 0;
  float c = 0;
  float d = 1;
  float tx = 0;
  float ty = 0;

  bool operator==(const Affine&) const = default;
  Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  /// First `inner`, then this.
  Affine operator*(const Affine& inner) const {
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,        a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.tx + c * inner.ty + tx, b * inner.tx + d * inner.ty + ty};
  }
  /// A transform that flattens the plane has no inverse and gives the identity.
  Affine inverse() const {
    const float determinant = a * d - b * c;
    if (determinant == 0) return {};
    const float f = 1 / determinant;
    return {d * f, -b * f, -c * f, a * f, (c * ty - d * tx) * f, (b * tx - a * ty) * f};
  }
  /// The smallest upright rectangle around the transformed one.
  Rect bounds(const Rect& r) const {
    const Vec2 p = apply({r.x, r.y});
    const Vec2 u{a * r.width, b * r.width};
    const Vec2 v{c * r.height, d * r.height};
    const float left = p.x + std::min(u.x, 0.0F) + std::min(v.x, 0.0F);
    const float bottom = p.y + std::min(u.y, 0.0F) + std::min(v.y, 0.0F);
    return {left, bottom, std::abs(u.x) + std::abs(v.x), std::abs(u.y) + std::abs(v.y)};
  }
};

}  // namespace engine
