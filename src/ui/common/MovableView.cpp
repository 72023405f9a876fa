/*
 * Turns taps on a road into a walk of the figure and scrolls the background against it. A tap that
 * isOnRoad accepts goes to onRoadTapped in the road's own coordinates; walkTo then calls
 * handleMove each frame, which moves the figure first and the layers only if it is far enough from
 * both ends. Panel, road and figure must be set before anything moves.
 */
#include "ui/common/MovableView.h"

#include <algorithm>

#include "framework/Display.h"
#include "ui/common/TouchSpark.h"

using engine::Touch;
using engine::Vec2;

void MovableView::setRoad(std::shared_ptr<engine::Node> road) {
  road_ = std::move(road);
  auto& spark = road_->attach<TouchSpark>();
  const auto walk = [this, &spark](const Touch& touch) {
    spark.show(touch.position);
    spark.hide();
    onRoadTapped(road_->convertToNode(touch.position));
  };
  setTouchListener(
      {.began = {this, [this](const Touch& touch) { return isOnRoad(touch); }}, .ended = {this, walk}});
}

bool MovableView::isOnRoad(const Touch& touch) const {
  // Without a figure, or while it is acting, the touch is declined.
  return role_ && !role_->isActing() && road_->contains(touch.position);
}

// --- background ---

float MovableView::getOffset() const {
  return panelBg_->getChildren().back()->getPositionX() - display().center().x;
}

void MovableView::setOffset(float offset) {
  // Starting from the middle makes the offset absolute rather than added to the last one.
  for (const auto& layer : panelBg_->getChildren()) layer->setPositionX(display().center().x);
  handleMoveBg(offset);
}

// On a road of 3000, place 1000 lies 500 left of its middle, so the background goes 500 to the
// right.
void MovableView::centerOn(float x) { setOffset(road_->getContentWidth() / 2 - x); }

void MovableView::handleMoveBg(float dx) {
  const float screen = display().size.width;
  const auto& layers = panelBg_->getChildren();
  const float most = layers.back()->getContentWidth() - screen;
  // The widest layer doesn't exceed the screen, so nothing can scroll, and the division below
  // would fail at zero.
  if (most <= 0) return;
  for (const auto& layer : layers) {
    const float width = layer->getContentWidth();
    // Each layer moves in proportion to what it has beyond the screen: on a screen of 1000, a move
    // of -100 takes the widest of 2000 by -100 and one of 1500 by -50.
    const float x = layer->getPositionX() + dx * (width - screen) / most;
    // Keeps both edges of a layer off the screen: 1500 on 1000 allows 250 to 750. For a layer
    // narrower than the screen the lower bound would pass the upper one; min makes them equal.
    layer->setPositionX(std::clamp(x, std::min(screen - width / 2, width / 2), width / 2));
  }
}

// --- figure ---

bool MovableView::handleMoveRole(Vec2 way) {
  constexpr float kNearEnd = 320;
  const engine::Size road = road_->getContentSize();
  const float half = role_->getContentWidth() / 2;
  const Vec2 target = role_->getPosition() + way;
  // The max keeps the bounds in order on a road narrower than the figure.
  const float x = std::clamp(target.x, half, std::max(half, road.width - half));
  role_->setPosition({x, std::clamp(target.y, 0.0F, road.height)});
  return x >= kNearEnd && x <= road.width - kNearEnd;
}

void MovableView::handleMove(Vec2 way) {
  if (handleMoveRole(way)) handleMoveBg(-way.x);
}

void MovableView::walkTo(Vec2 point, const engine::Callback& arrived) {
  constexpr float kVelocity = 320;
  const Vec2 way = point - role_->getPosition();
  const double seconds = way.length() / kVelocity;
  const auto step = [this, point, way, arrived, seconds, left = seconds](double dt) mutable {
    left -= dt;
    // Each frame covers its share of the way: 640 points take 2 seconds, so 0.1 seconds move 32. A
    // way of no length never gets here, as nothing is left at the first call.
    if (left > 0) return handleMove(way * static_cast<float>(dt / seconds));
    // The last step covers whatever remains, so that rounding and a long frame don't miss the
    // point.
    handleMove(point - role_->getPosition());
    // Stopped before the callback, which may start a new walk that a later stop would end.
    walk_.stop();
    arrived();
  };
  walk_.stop();
  walk_ = role_->scheduleUpdate({this, step});
}
