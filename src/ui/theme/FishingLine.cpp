/*
 * Draws a sagging thread as a chain of 16 straight textured pieces, and reports a change only when
 * an end or the slack differs.
 */
#include "ui/theme/FishingLine.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/draw/Renderer.h"

using engine::Vec2;

FishingLine::FishingLine() : thread_(engine::pictures().load("gameres/theme/thread.png")) {}

void FishingLine::span(Vec2 from, Vec2 to, float slack) {
  if (from == from_ && to == to_ && slack == slack_) return;
  from_ = from;
  to_ = to;
  slack_ = slack;
  changed();
}

Vec2 FishingLine::at(float share) const {
  // The factor 4 * share * (1 - share) is 0 at both ends and 1 halfway: a slack of 20 lowers the
  // middle by 20 and the quarter points by 15.
  return from_ + (to_ - from_) * share - Vec2{0, 4 * share * (1 - share) * slack_};
}

void FishingLine::draw(engine::Renderer& renderer) {
  constexpr int kPieces = 16;
  if (!thread_) return;
  const float width = thread_.getSize().height;
  Vec2 start = from_;
  for (int piece = 1; piece <= kPieces; ++piece) {
    const Vec2 end = at(static_cast<float>(piece) / kPieces);
    const Vec2 way = end - start;
    const float length = std::hypot(way.x, way.y);
    // A piece without length has no direction, and dividing by it would give no valid number.
    if (length > 0) {
      const engine::Affine place{way.x / length, way.y / length, -way.y / length,
                                 way.x / length, start.x,        start.y};
      renderer.quad(drawTransform() * place, {0, -width / 2, length, width}, thread_.texture.get(),
                    thread_.area, drawColor(), drawOpacity());
    }
    start = end;
  }
}
