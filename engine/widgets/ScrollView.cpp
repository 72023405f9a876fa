/*
 * Moves a container behind a clipping view. `offset_` tells how far the view has gone from the top
 * left of the content, growing right and down. Drags, timed scrolls and jumps pass through
 * `moveTo`, which places container and bar and reports the movement. A finger stops a running
 * scroll, and its release goes to `letGo`, which scrolls on or back. Meanwhile `offset_` may lie
 * beyond the ends; `within` gives the nearest place that doesn't.
 */
#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Attributes.h"

namespace engine {
namespace {

constexpr float kDragStart = 12;        // how far a finger moves before it drags
constexpr float kPullBeyondEnd = 0.5F;  // the container follows slower there
constexpr double kTrail = 0.1;          // seconds of a drag that make up its speed
constexpr float kLeastThrow = 60;       // units a second; slower is a placing
constexpr float kCoast = 0.35F;         // seconds of its speed that a throw still goes
constexpr double kComeBack = 0.2;
constexpr float kFar = 20;  // a view that still has so far to go is stopped by a touch, not pressed

constexpr Color kBarColor{102, 88, 74};

const std::map<std::string, ScrollDirection> kDirections{{"vertical", ScrollDirection::Vertical},
                                                         {"horizontal", ScrollDirection::Horizontal},
                                                         {"both", ScrollDirection::Both}};

}  // namespace

ScrollView::ScrollView() : container_(std::make_shared<Panel>()), bar_(std::make_shared<Panel>()) {
  setClipping(true);
  setTouchEnabled(true);
  addChild(container_);
  addChild(bar_, 1);
  bar_->setBackground(kBarColor, 120);
  bar_->setVisible(false);
}

void ScrollView::setUp(Attributes& a) {
  Panel::setUp(a);
  setDirection(a.choice("direction", kDirections, direction_));
  const Vec2 inner = a.pair("innerSize", {});
  setInnerSize({inner.x, inner.y});
  setBounceEnabled(a.flag("bounce", bounces_));
  setScrollBarEnabled(a.flag("scrollBar", showsBar_));
}

void ScrollView::addContent(std::shared_ptr<Widget> child) { container_->addContent(std::move(child)); }

void ScrollView::refreshLayout() { container_->refreshLayout(); }

// --- the container and its place ---

void ScrollView::setInnerSize(Size size, Vec2 before) {
  innerSize_ = size;
  // When room is added in front, the remembered places move with it: the same content stays in
  // view, a running scroll keeps its way, and `getThrow` doesn't take the shift for speed.
  offset_ = offset_ + before;
  start_ = start_ + before;
  target_ = target_ + before;
  for (Sample& sample : trail_) sample.offset = sample.offset + before;
  // At least as large as the view, while `innerSize_` keeps the size asked for: 300 in a view of
  // 400 gives 400, and 300 again once the view shrinks to 200.
  container_->setContentSize(
      {std::max(size.width, getContentWidth()), std::max(size.height, getContentHeight())});
  if (!dragging_ && !isScrolling()) offset_ = within(offset_);
  placeContainer();
}

void ScrollView::onSizeChanged() {
  setInnerSize(innerSize_);
  refreshLayout();
}

Vec2 ScrollView::getEnd() const {
  return {getInnerSize().width - getContentWidth(), getInnerSize().height - getContentHeight()};
}

Vec2 ScrollView::within(Vec2 offset) const {
  const Vec2 end = getEnd();
  return {std::clamp(offset.x, 0.0F, end.x), std::clamp(offset.y, 0.0F, end.y)};
}

void ScrollView::setScrollBarEnabled(bool enabled) {
  showsBar_ = enabled;
  placeBar();
}

void ScrollView::setScrollBarPlace(float width, float fromSide, float fromEnds) {
  barWidth_ = width;
  barFromSide_ = fromSide;
  barFromEnds_ = fromEnds;
  placeBar();
}

void ScrollView::placeContainer() {
  // An offset counts down from the top, a position up from the bottom. With 1000 inside and a view
  // of 400, offset 0 gives y -600, which puts the tops level, and offset 600 gives 0.
  container_->setPosition({-offset_.x, offset_.y - getEnd().y});
  placeBar();
  fills_();
}

void ScrollView::placeBar() {
  const bool vertical = direction_ != ScrollDirection::Horizontal;
  const float length = vertical ? getContentHeight() : getContentWidth();
  const float inner = vertical ? getInnerSize().height : getInnerSize().width;
  bar_->setVisible(showsBar_ && inner > length);
  if (!bar_->isVisible()) return;
  const float track = length - 2 * barFromEnds_;
  // The bar is to its track as the view is to the content: 400 of 1000, with no room kept at the
  // ends, gives 160. Offset 300 then puts 120 before it, and the last offset, 600, puts 240, which
  // fills the track.
  const float size = track * length / inner;
  const Vec2 shown = within(offset_);
  const float before = barFromEnds_ + (vertical ? shown.y : shown.x) * track / inner;
  bar_->setContentSize(vertical ? Size{barWidth_, size} : Size{size, barWidth_});
  bar_->setPosition(vertical ? Vec2{getContentWidth() - barWidth_ - barFromSide_, length - size - before}
                             : Vec2{before, barFromSide_});
}

void ScrollView::moveTo(Vec2 offset) {
  const Vec2 before = std::exchange(offset_, offset);
  if (before == offset) return;
  placeContainer();
  const Vec2 end = getEnd();
  scrolled_(*this, ScrollEvent::Moved);
  // An end is told when the movement reaches or crosses it; going on outwards from beyond it tells
  // nothing more.
  if (offset.y < before.y && offset.y <= 0 && before.y >= 0) scrolled_(*this, ScrollEvent::ToTop);
  if (offset.y > before.y && offset.y >= end.y && before.y <= end.y) scrolled_(*this, ScrollEvent::ToBottom);
  if (offset.x < before.x && offset.x <= 0 && before.x >= 0) scrolled_(*this, ScrollEvent::ToLeft);
  if (offset.x > before.x && offset.x >= end.x && before.x <= end.x) scrolled_(*this, ScrollEvent::ToRight);
}

void ScrollView::jumpTo(Vec2 offset) {
  stopScrolling();
  moveTo(within(offset));
}

void ScrollView::scrollTo(Vec2 offset, double seconds, Pace pace) {
  stopScrolling();
  start_ = offset_;
  // Kept as asked and limited in each step, as the inner size can change on the way.
  target_ = offset;
  // Runs beside the node's own actions, so that stopping those leaves no view beyond its end.
  const auto step = [this, seconds, pace, passed = 0.0](double dt) mutable {
    passed += dt;
    const float left = passed < seconds ? 1 - static_cast<float>(passed / seconds) : 0;
    const Vec2 target = within(target_);
    // Comes before the last `moveTo`, so that a handler called from there can start a new scroll;
    // `Ended` is then not told for this one.
    if (left == 0) stopScrolling();
    // `left` falls from 1 to 0. Cubed, it is 0.125 at half time, so seven eighths of the way are
    // done by then.
    moveTo(target + (start_ - target) * (pace == Pace::Even ? left : left * left * left));
    if (left == 0 && !isScrolling()) scrolled_(*this, ScrollEvent::Ended);
  };
  motion_ = scheduler().every(0, {this, step}, this);
}

bool ScrollView::roll(Vec2 way) {
  constexpr double kSeconds = 0.15;
  // Counts from the goal of a running scroll, so quick rolls add up: on the way to 180, a further
  // 80 leads to 260.
  const Vec2 from = within(isScrolling() ? target_ : offset_);
  const Vec2 to = within(from + along(way));
  if (to == from) return false;
  scrollTo(to, kSeconds);
  return true;
}

Vec2 ScrollView::centerOn(Vec2 point) const {
  return within({point.x - getContentWidth() / 2, getInnerSize().height - point.y - getContentHeight() / 2});
}

Vec2 ScrollView::getPercent() const {
  const Vec2 end = getEnd();
  // Without room to scroll it is 0, not a division by zero; pulled beyond an end it leaves the
  // range of 0 to 100.
  return {end.x > 0 ? offset_.x / end.x * 100 : 0, end.y > 0 ? offset_.y / end.y * 100 : 0};
}

void ScrollView::jumpToPercent(Vec2 percent) {
  const Vec2 end = getEnd();
  jumpTo({end.x * percent.x / 100, end.y * percent.y / 100});
}

void ScrollView::scrollToPercent(Vec2 percent, double seconds) {
  const Vec2 end = getEnd();
  scrollTo({end.x * percent.x / 100, end.y * percent.y / 100}, seconds);
}

// --- touches ---

bool ScrollView::letsTouchesIn(Vec2 world) const {
  const bool rushes = isScrolling() && (within(target_) - offset_).length() > kFar;
  return Panel::letsTouchesIn(world) && !rushes;
}

void ScrollView::onTouch(TouchPhase phase, const Touch& touch) {
  switch (phase) {
    case TouchPhase::Began:
      // Remembered because the touch stops the scroll: even without a drag the release must then
      // call `letGo`, or the view could stay beyond its end or between two pages.
      disturbed_ = isScrolling();
      stopScrolling();
      trail_.clear();
      break;
    case TouchPhase::Moved:
      if (!dragging_ && along(touch.position - touch.start).length() >= kDragStart) startDrag(touch);
      if (dragging_) drag(touch);
      break;
    default:
      dragging_ = false;
      if (std::exchange(disturbed_, false)) letGo(getThrow());
  }
}

void ScrollView::startDrag(const Touch& touch) {
  dragging_ = disturbed_ = true;
  touches().takeOver(touch.id, *this);
  cancelPress();
}

Vec2 ScrollView::along(Vec2 movement) const {
  const Vec2 end = getEnd();
  // Without bounce, a direction in which everything fits doesn't move and doesn't count towards
  // starting a drag.
  const bool goesX = direction_ != ScrollDirection::Vertical && (bounces_ || end.x > 0);
  const bool goesY = direction_ != ScrollDirection::Horizontal && (bounces_ || end.y > 0);
  return {goesX ? movement.x : 0, goesY ? movement.y : 0};
}

void ScrollView::drag(const Touch& touch) {
  Vec2 movement = along(convertToNode(touch.position) - convertToNode(touch.previous));
  if (within(offset_) != offset_) movement = movement * kPullBeyondEnd;
  const Vec2 offset = offset_ + Vec2{-movement.x, movement.y};
  moveTo(bounces_ ? offset : within(offset));
  trail_.push_back({deviceClock().steady(), offset_});
}

Vec2 ScrollView::getThrow() {
  const double now = deviceClock().steady();
  while (!trail_.empty() && now - trail_.front().time > kTrail) trail_.pop_front();
  if (trail_.empty()) return {};
  // A whole drag can come within one frame.
  const auto passed = static_cast<float>(std::max(now - trail_.front().time, 1.0 / 60));
  const Vec2 speed = (offset_ - trail_.front().offset) * (1 / passed);
  return speed.length() < kLeastThrow ? Vec2() : speed;
}

void ScrollView::letGo(Vec2 speed) {
  // A speed of 1000 goes 350 further in 1.05 seconds; if the end is only 100 away, it gets there
  // in 0.3.
  const Vec2 target = within(offset_ + speed * kCoast);
  // The movement starts at the speed that the finger had: three times the mean speed of the way.
  const float distance = (target - offset_).length();
  const double seconds = speed == Vec2() ? kComeBack : 3 * distance / speed.length();
  scrollTo(target, std::max(seconds, kComeBack));
}

bool ScrollView::onWheel(Vec2, Vec2 steps) {
  constexpr float kStep = 80;
  const bool isLying = direction_ == ScrollDirection::Horizontal && steps.x == 0;
  // Lets an upright wheel move a horizontal view: a step of -1 goes 80 to the right.
  return roll((isLying ? Vec2{-steps.y, 0} : Vec2{steps.x, -steps.y}) * kStep);
}

// Finds the first row that doesn't end well inside the view and widens the gaps before it until
// its end is cut off, as a sign that more follows. With five rows of 100 in a view of 310, the
// third ends at 300; 42 spread over the two gaps before it makes 21 each and hides 32 of it. The
// answer is 0 when all rows fit, when that row is the first, or when enough of it is hidden
// already.
float getGapToShowMore(std::span<const float> lengths, float view) {
  constexpr float kShown = 16;   // so much of a row is seen
  constexpr float kHidden = 32;  // so much is missed, of a low row its half
  constexpr float kTolerance = 0.01F;
  float end = 0;
  for (std::size_t i = 0; i < lengths.size(); ++i) {
    end += lengths[i];
    const bool isLast = i + 1 == lengths.size();
    if (isLast ? end <= view + kTolerance : end <= view - kShown) continue;
    const float hidden = std::min(kHidden, lengths[i] / 2);
    return i == 0 ? 0 : std::max(hidden - (end - view), 0.0F) / static_cast<float>(i);
  }
  return 0;
}

}  // namespace engine
