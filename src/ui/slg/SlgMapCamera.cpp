/*
 * Zooms and moves the map with two nodes: the view is scaled and its size divided by the same
 * factor, so it still fills the screen, while the content shifts within it. The part that is seen
 * begins at the content's position, negated.
 */
#include "ui/slg/SlgMapCamera.h"

#include <algorithm>

#include "engine/scene/Node.h"

using engine::Vec2;

SlgMapCamera::SlgMapCamera(engine::Node& view, engine::Node& content)
    : view_(view), content_(content), screen_(view.getContentSize()) {}

void SlgMapCamera::setMapScale(float scale, Vec2 anchor) {
  anchor_ = anchor;
  const float before = scale_;
  scale_ = std::clamp(scale, kSmallest, kLargest);
  // From scale 1 to 1.25 the view of a screen 1000 wide shrinks to 800; with the anchor at 0.5 the
  // content moves by -100, which keeps the middle in place.
  const float wider = 1 / scale_ - 1 / before;
  content_.moveVec2({screen_.width * wider * anchor.x, screen_.height * wider * anchor.y});
  view_.setScale(scale_);
  view_.setContentSize({screen_.width / scale_, screen_.height / scale_});
}

bool SlgMapCamera::restorMapScale(double dt) {
  constexpr float kLeast = 0.7F;
  constexpr float kMost = 1.2F;
  constexpr float kGrowth = 0.8F;  // a second
  constexpr float kShrinkage = 2.5F;
  const auto seconds = static_cast<float>(dt);
  if (scale_ < kLeast) {
    // The last step ends exactly at the limit instead of swinging past it.
    setMapScale(std::min(scale_ + kGrowth * seconds, kLeast));
  } else if (scale_ > kMost) {
    setMapScale(std::max(scale_ - kShrinkage * seconds, kMost));
  }
  return scale_ < kLeast || scale_ > kMost;
}

void SlgMapCamera::drag(Vec2 way) { content_.moveVec2(way); }

void SlgMapCamera::jumpToMapPos(Vec2 point) {
  const engine::Size size = view_.getContentSize();
  content_.setPosition({size.width / 2 - point.x, size.height / 2 - point.y});
}

engine::Rect SlgMapCamera::getSeen() const {
  const Vec2 corner = content_.getPosition();
  return {-corner.x, -corner.y, view_.getContentWidth(), view_.getContentHeight()};
}

Vec2 SlgMapCamera::toLayout(Vec2 screen) const { return content_.convertToNode(screen); }
