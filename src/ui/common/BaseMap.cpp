/*
 * Moves figures over a scrollable map and lets the view travel with them. moveRole hands the path
 * to walk(); at the start of each leg setOff notes where figure and view begin and end, and a
 * timer calls goAlong to place the view in between. Dragging is blocked by counted holds, so
 * overlapping walks don't release the map too early.
 */
#include "ui/common/BaseMap.h"

#include <algorithm>

#include "ui/common/Walk.h"

using engine::Vec2;

void BaseMap::moveRole(const std::vector<Vec2>& points, const engine::Callback& onEnd,
                       const engine::Handler<void(std::size_t)>& onStep, const MapWalker& walker) {
  engine::Node& role = walker.role ? *walker.role : *role_;
  if (walker.follow) {
    following_.stop();
    // An empty leg makes the next setOff start from the view's real offset instead of the end of
    // an earlier leg.
    leg_ = {};
    following_ = schedule({this, [this](double) { goAlong(); }}, 0);
  }
  const auto follow = [this, &role](Vec2 point, double) { setOff(role, point); };
  const auto arrive = [this, onEnd, follows = walker.follow] {
    // One last step before the timer stops, so that the view doesn't rest short of the figure's
    // final place.
    if (follows) {
      goAlong();
      following_.stop();
    }
    onEnd();
    onRoleMoveEnd();
  };
  walk(role, {.points = points,
              .velocity = velo_,
              .spine = walker.spine ? walker.spine : role_.get(),
              .setOff = walker.follow ? engine::Handler<void(Vec2, double)>{this, follow} : nullptr,
              .reached = onStep,
              .arrived = {this, arrive},
              .hold = holdMap()});
}

void BaseMap::stopMoveRole() {
  stopWalk(*role_);
  following_.stop();
}

void BaseMap::setOff(engine::Node& walker, Vec2 point) {
  // Each leg takes over the view's planned end from the one before, which joins them without a
  // jump. `viewStart` is read from the old `leg_` before the assignment replaces it.
  leg_ = {.walker = &walker,
          .start = walker.getPosition(),
          .end = point,
          .viewStart = leg_.walker ? leg_.viewEnd : scv_->getOffset(),
          .viewEnd = getFocus(walker, point)};
}

/// By where the walker is, not by time: a view that is a frame late trembles at each point.
void BaseMap::goAlong() {
  if (!leg_.walker) return;
  const float whole = (leg_.end - leg_.start).length();
  // The share of the leg that is done: 50 of 200 units moves the view a quarter of its way. A leg
  // without length counts as done, which avoids a division by zero.
  const float gone = whole > 0 ? (leg_.walker->getPosition() - leg_.start).length() / whole : 1;
  scv_->jumpTo(leg_.viewStart + (leg_.viewEnd - leg_.viewStart) * std::min(gone, 1.0F));
}

Hold BaseMap::holdMap() {
  ++holds_;
  scv_->setTouchEnabled(false);
  // Dragging returns when the count is back at 0; with two holds, the first release leaves 1 and
  // the map stays fixed.
  return Hold{{&holder_, [this] { scv_->setTouchEnabled(--holds_ == 0); }}};
}

void BaseMap::focusOnRole(double seconds, const engine::Callback& done) {
  const Vec2 target = getFocus(*role_, role_->getPosition());
  if (seconds > 0) {
    scv_->scrollTo(target, seconds);
    doSthDelay(done, seconds);
  } else {
    scv_->jumpTo(target);
    done();
  }
}

Vec2 BaseMap::getFocus(const engine::Node& node, Vec2 point) const {
  // The point is in the coordinates of the node's parent and reaches those of the scrolled
  // container by way of the world's.
  const Vec2 world = node.getParent() ? node.getParent()->convertToWorld(point) : point;
  return scv_->centerOn(scv_->getContainer().convertToNode(world));
}
