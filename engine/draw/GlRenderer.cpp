/*
 * Collects a picture as quads after begin() and draws it in finish(). quad() drops what can't be
 * seen, notes the vertices and lets addToBatch() find a batch with the same state_, which the
 * scissor, mask and shader calls change in between. finish() then clears the target, puts the
 * quads in the order of their batches, uploads them together and draws batch by batch. As the
 * drawing waits until then, each texture given to quad() must live until finish() is done.
 */
#include "engine/draw/GlRenderer.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <cstddef>
#include <utility>

namespace engine {
namespace {

/// Without colours: the mask alone counts.
constexpr Rect kWholeTexture{0, 0, 1, 1};

// Multiplies the colour by the opacity beforehand, which the blending in apply() counts on. Adding
// 0.5 rounds: 255 at an opacity of 0.5 gives 128. An opacity above 1 could spill into the next
// channel.
std::uint32_t packed(Color color, float opacity) {
  const auto channel = [opacity](int value) {
    return static_cast<std::uint32_t>(static_cast<float>(value) * opacity + 0.5F);
  };
  return channel(color.r) | channel(color.g) << 8U | channel(color.b) << 16U | channel(255) << 24U;
}

// Areas that lie apart give a size of 0, as glScissor refuses negative ones: 0 to 10 and 20 to 30
// would otherwise give -10.
Rect intersection(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x);
  const float bottom = std::max(a.y, b.y);
  return {left, bottom, std::max(0.0F, std::min(a.x + a.width, b.x + b.width) - left),
          std::max(0.0F, std::min(a.y + a.height, b.y + b.height) - bottom)};
}

/// Whether a rectangle of the space that the transform leads out of hides all of the area.
bool covers(const Affine& transform, const Rect& place, const Rect& area) {
  if (transform.a * transform.d == transform.b * transform.c) return false;  // it is only a line
  // Bounds alone don't tell, since those of a turned rectangle reach beyond it. In the rectangle's
  // own space its sides are straight, so four comparisons for each corner of the area are enough.
  const Affine back = transform.inverse();
  const Vec2 corners[] = {{area.x, area.y},
                          {area.x + area.width, area.y},
                          {area.x, area.y + area.height},
                          {area.x + area.width, area.y + area.height}};
  return std::ranges::all_of(corners, [&](Vec2 corner) {
    const Vec2 p = back.apply(corner);
    return p.x >= place.x && p.x <= place.x + place.width && p.y >= place.y && p.y <= place.y + place.height;
  });
}

}  // namespace

GlRenderer::~GlRenderer() {
  // The buffer is first made by a finish() that has something to draw; until then there is none to
  // delete.
  if (buffer_ != 0) glDeleteBuffers(1, &buffer_);
}

void GlRenderer::begin(const Rect& visibleArea, Size pixels, Vec2 corner) {
  visibleArea_ = visibleArea;
  pixels_ = pixels;
  corner_ = corner;
  quads_.clear();
  owners_.clear();
  batches_.clear();
  shaders_.clear();
  // The lowest entry is the visible area itself, so pushScissor() has something to cut with and
  // the last popScissor() something to return to.
  scissors_ = {visibleArea};
  state_ = {.scissor = visibleArea};
}

void GlRenderer::quad(const Affine& t, const Rect& place, Texture* texture, const Rect& area, Color color,
                      float opacity, Blend blend) {
  if (opacity <= 0) return;
  const Vec2 origin = t.apply({place.x, place.y});
  const Vec2 right{t.a * place.width, t.b * place.width};
  const Vec2 up{t.c * place.height, t.d * place.height};
  // The four corners are origin, origin + right, origin + up and the sum of all three, so each
  // negative part pulls the minimum down by itself. This holds for turned and mirrored quads too.
  const float minX = origin.x + std::min(right.x, 0.0F) + std::min(up.x, 0.0F);
  const float minY = origin.y + std::min(right.y, 0.0F) + std::min(up.y, 0.0F);
  const float maxX = origin.x + std::max(right.x, 0.0F) + std::max(up.x, 0.0F);
  const float maxY = origin.y + std::max(right.y, 0.0F) + std::max(up.y, 0.0F);
  const Rect& seen = state_.scissor;
  if (maxX <= seen.x || minX >= seen.x + seen.width || maxY <= seen.y || minY >= seen.y + seen.height) return;

  // Plain colours use a white texture, so they take the same path as pictures and can share
  // batches with each other.
  state_.texture = texture ? texture : &programs_.white();
  state_.blend = blend;
  // Normal blending, no mask, no shader and no narrower scissor: anything else could let something
  // below show through. No mask is open either, so the batches dropped below hold no half of a
  // pair of raising and lowering.
  const bool isPlain = state_ == State{.texture = state_.texture, .scissor = visibleArea_};
  const bool isLarge =
      minX <= seen.x && minY <= seen.y && maxX >= seen.x + seen.width && maxY >= seen.y + seen.height;
  if (isLarge && isPlain && opacity >= 1 && state_.texture->isOpaque() && covers(t, place, seen)) {
    quads_.clear();  // nobody would see what lies below
    owners_.clear();
    batches_.clear();
  }
  // Cut to the scissor, so that hidden parts don't count as an overlap and keep batches apart.
  // This notes the owner of the quad that is pushed below, so the two must stay together.
  addToBatch({std::max(minX, seen.x), std::max(minY, seen.y), std::min(maxX, seen.x + seen.width),
              std::min(maxY, seen.y + seen.height)});

  const Size size = state_.texture->getSize();
  const Rect& part = texture ? area : kWholeTexture;
  const float left = part.x / size.width;
  const float top = part.y / size.height;
  const float end = (part.x + part.width) / size.width;
  const float foot = (part.y + part.height) / size.height;
  const std::uint32_t tint = packed(color, opacity);
  // Lower left, lower right, upper left, upper right in the quad's own space. Texture rows count
  // from the top, hence foot for the lower two.
  quads_.push_back({{{origin.x, origin.y, left, foot, tint},
                     {origin.x + right.x, origin.y + right.y, end, foot, tint},
                     {origin.x + up.x, origin.y + up.y, left, top, tint},
                     {origin.x + right.x + up.x, origin.y + right.y + up.y, end, top, tint}}});
}

/// The last one that is drawn like this, unless something lies between that the quad must cover.
void GlRenderer::addToBatch(const Edges& quad) {
  // Bounds the search, so that a picture of many batches doesn't cost a walk through all of them
  // for each quad.
  constexpr std::size_t kReach = 32;
  const std::size_t last = batches_.size() > kReach ? batches_.size() - kReach : 0;
  for (std::size_t i = batches_.size(); i > last; --i) {
    Batch& batch = batches_[i - 1];
    Edges& all = batch.edges;
    // With textures A, B, A and a third quad that doesn't touch the second, the third joins the
    // first: two batches instead of three.
    if (batch.state == state_) {
      all = {std::min(all.left, quad.left), std::min(all.bottom, quad.bottom),
             std::max(all.right, quad.right), std::max(all.top, quad.top)};
      ++batch.count;
      owners_.push_back(i - 1);
      return;
    }
    const bool isApart =
        quad.left >= all.right || quad.right <= all.left || quad.bottom >= all.top || quad.top <= all.bottom;
    // The quad must be drawn after the batch it overlaps, so no earlier one may take it. Edges
    // that just touch are no overlap.
    if (!isApart) break;
  }
  owners_.push_back(batches_.size());
  batches_.push_back({.state = state_, .edges = quad, .count = 1});
}

/// What goes to the card together must lie together.
void GlRenderer::sortByBatch() {
  std::size_t first = 0;
  for (Batch& batch : batches_) {
    // Counts of 2, 1 and 3 give starts of 0, 2 and 3. The count goes back to 0 because the loop
    // below uses it as the next free place and so restores it; quads of one batch keep their
    // order.
    batch.first = first;
    first += std::exchange(batch.count, 0);
  }
  sorted_.resize(quads_.size());
  for (std::size_t i = 0; i < quads_.size(); ++i) {
    Batch& batch = batches_[owners_[i]];
    sorted_[batch.first + batch.count++] = quads_[i];
  }
}

void GlRenderer::pushScissor(const Rect& area) {
  // Cut with the area outside it, so that an inner scissor can't show more than the outer one.
  state_.scissor = intersection(area, scissors_.back());
  scissors_.push_back(state_.scissor);
}

void GlRenderer::popScissor() {
  // Needs a matching pushScissor(); the entry from begin() must stay.
  scissors_.pop_back();
  state_.scissor = scissors_.back();
}

// Raises or lowers the mask by one wherever it has this depth, by a quad over the whole visible
// area that the current scissor still cuts.
void GlRenderer::fillMask(Mask::Use use, int depth) {
  state_.mask = {use, depth, 0};
  quad({}, visibleArea_, nullptr, {}, {}, 1, Blend::Normal);
}

void GlRenderer::beginMask(float threshold, bool inverted) {
  const int depth = state_.mask.depth;
  if (inverted) {
    // Everything counts as inside, and the drawing is cut out of it.
    fillMask(Mask::Use::Raise, depth);
    // From depth 0, everything is raised to 1 and the drawing lowers its own part to 0, so the
    // later test for 1 leaves a hole.
    state_.mask = {Mask::Use::Lower, depth + 1, threshold};
  } else {
    // From depth 0, the drawing raises its part to 1. Where it overlaps itself the depth is no
    // longer 0, so nothing is raised twice.
    state_.mask = {Mask::Use::Raise, depth, threshold};
  }
}

void GlRenderer::endMask() {
  // Raising noted the depth before the drawing, lowering the one already raised; both end at one
  // more than before beginMask().
  const int depth = state_.mask.depth + (state_.mask.use == Mask::Use::Raise ? 1 : 0);
  state_.mask = {Mask::Use::Test, depth, 0};
}

void GlRenderer::removeMask() {
  const int depth = state_.mask.depth;
  // What was inside falls back to the depth of what was outside, so an outer mask is whole again.
  fillMask(Mask::Use::Lower, depth);
  state_.mask = {Mask::Use::Test, depth - 1, 0};
}

void GlRenderer::setShader(const Shader* shader) {
  state_.shader = -1;
  if (!shader) return;
  // An index into copies, so the caller's shader may change or go before finish(). Each call gets
  // a new index, so quads of two calls don't share a batch even when the shader is the same.
  state_.shader = static_cast<int>(shaders_.size());
  shaders_.push_back(*shader);
}

void GlRenderer::applyMask(const Mask& mask) {
  if (mask == Mask()) {
    glDisable(GL_STENCIL_TEST);
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    return;
  }
  glEnable(GL_STENCIL_TEST);
  const bool shows = mask.use == Mask::Use::Test;
  glColorMask(shows, shows, shows, shows);
  // finish() clears the stencil to 0, from which depths count. Pixels at another depth are neither
  // drawn nor changed.
  glStencilFunc(GL_EQUAL, mask.depth, 0xFF);
  glStencilOp(GL_KEEP, GL_KEEP, shows ? GL_KEEP : mask.use == Mask::Use::Raise ? GL_INCR : GL_DECR);
}

void GlRenderer::applyScissor(const Rect& scissor, bool flipped) {
  const float pixelX = pixels_.width / visibleArea_.width;
  const float pixelY = pixels_.height / visibleArea_.height;
  // Flipped pictures measure from the top: in an area 100 high, a scissor at 10 with a height of
  // 20 starts at 70.
  const float bottom = flipped ? visibleArea_.y + visibleArea_.height - scissor.y - scissor.height
                               : scissor.y - visibleArea_.y;
  glScissor(static_cast<int>(corner_.x + (scissor.x - visibleArea_.x) * pixelX + 0.5F),
            static_cast<int>(corner_.y + bottom * pixelY + 0.5F),
            static_cast<int>(scissor.width * pixelX + 0.5F),
            static_cast<int>(scissor.height * pixelY + 0.5F));
}

void GlRenderer::apply(const State& state, const State* before, bool flipped) {
  // Without a state before, everything is set, as nothing is known of what the card was left with.
  // A new mask may need another program, so both are handled together.
  if (!before || state.shader != before->shader || !(state.mask == before->mask)) {
    // Leads the visible area to -1 to 1: with a width of 200 from 0, the scale is 0.01 and the
    // offset -1, so 200 lands on 1.
    const float scaleX = 2 / visibleArea_.width;
    const float scaleY = (flipped ? -2 : 2) / visibleArea_.height;
    const std::array<float, 4> toScreen{scaleX, scaleY, -1 - visibleArea_.x * scaleX,
                                        (flipped ? 1.0F : -1.0F) - visibleArea_.y * scaleY};
    if (state.shader >= 0) {
      programs_.use(shaders_[static_cast<std::size_t>(state.shader)], toScreen);
    } else if (state.mask.use == Mask::Use::Test) {
      programs_.useUsual(toScreen);
    } else {
      programs_.useMask(toScreen, state.mask.threshold);
    }
    applyMask(state.mask);
  }
  state.texture->bind();
  // The source counts in full because packed() has already multiplied it by the opacity. Additive
  // keeps all of what lies below.
  if (!before || state.blend != before->blend)
    glBlendFunc(GL_ONE, state.blend == Blend::Additive ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
  if (!before || !(state.scissor == before->scissor)) applyScissor(state.scissor, flipped);
}

void GlRenderer::draw(const Batch& batch) {
  // An index reaches so many quads; longer batches go in pieces.
  for (std::size_t done = 0; done < batch.count;) {
    const std::size_t first = batch.first + done;
    // Indices have 16 bits, so for quads further on the attributes are moved to start there. The
    // first quad resets this for each finish().
    if (first == 0 || first >= reached_ + Programs::kQuadsAtOnce) {
      reached_ = first;
      const auto offset = [first](std::size_t member) {
        return reinterpret_cast<const void*>(first * sizeof(Quad) + member);
      };
      glVertexAttribPointer(Programs::kPosition, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                            offset(offsetof(Vertex, x)));
      glVertexAttribPointer(Programs::kTexturePosition, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex),
                            offset(offsetof(Vertex, u)));
      glVertexAttribPointer(Programs::kColor, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex),
                            offset(offsetof(Vertex, color)));
    }
    constexpr std::size_t kIndices = 6;
    const std::size_t start = first - reached_;
    // If kQuadsAtOnce were 100, a batch of 250 from quad 0 would go as 100, 100 and 50; one that
    // starts at 30 would first get 70.
    const std::size_t count = std::min(batch.count - done, Programs::kQuadsAtOnce - start);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(count * kIndices), GL_UNSIGNED_SHORT,
                   reinterpret_cast<const void*>(start * kIndices * sizeof(std::uint16_t)));
    done += count;
  }
}

void GlRenderer::finish(bool flipped) {
  glViewport(static_cast<int>(corner_.x), static_cast<int>(corner_.y), static_cast<int>(pixels_.width),
             static_cast<int>(pixels_.height));
  // glClear heeds the scissor and the colour mask, both of which may be left over from an earlier
  // batch.
  glDisable(GL_SCISSOR_TEST);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glClearColor(0, 0, 0, 0);
  // Depth, which nobody uses, lies in the same bytes as the stencil: cleared alone that takes far longer.
  glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  if (batches_.empty()) return;
  glEnable(GL_SCISSOR_TEST);
  glEnable(GL_BLEND);

  if (buffer_ == 0) glGenBuffers(1, &buffer_);
  glBindBuffer(GL_ARRAY_BUFFER, buffer_);
  // Must come before any draw(), which reads the first and count that it sets.
  sortByBatch();
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(sorted_.size() * sizeof(Quad)), sorted_.data(),
               GL_STREAM_DRAW);
  programs_.bindIndices();
  const State* before = nullptr;
  for (const Batch& batch : batches_) {
    apply(batch.state, before, flipped);
    draw(batch);
    before = &batch.state;
  }
}

}  // namespace engine
