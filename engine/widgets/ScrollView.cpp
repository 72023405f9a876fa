#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/Engine.h"
#include "engine/core/Clock.h"

namespace engine {
namespace {

constexpr float kDragStart = 12;        // how far a finger moves before it drags
constexpr float kPullBeyondEnd = 0.5F;  // the container follows slower there
constexpr double kGlide = 0.35;         // seconds for what is left of a throw
constexpr double kComeBack = 0.2;
constexpr float kLeastThrow = 60;  // units a second; slower is a placing
constexpr float kBarWidth = 6;
constexpr Color kBarColor{102, 88, 74};

Vec2 clamped(Vec2 position, Vec2 first, Vec2 last) {
  return {std::clamp(position.x, std::min(first.x, last.x), std::max(first.x, last.x)),
          std::clamp(position.y, std::min(first.y, last.y), std::max(first.y, last.y))};
}

}  // namespace

ScrollView::ScrollView() : container_(std::make_shared<Panel>()), bar_(std::make_shared<Panel>()) {
  setClipping(true);
  setTouchEnabled(true);
  addChild(container_);
  addChild(bar_, 1);
  bar_->setBackground(kBarColor, 120);
  bar_->setVisible(false);
}

Vec2 ScrollView::firstPosition() const { return {0, getContentHeight() - container_->getContentHeight()}; }

Vec2 ScrollView::lastPosition() const { return {getContentWidth() - container_->getContentWidth(), 0}; }

void ScrollView::setInnerSize(Size size) {
  // What shows at the upper left stays where it is.
  const Vec2 scrolled = container_->getPosition() - firstPosition();
  container_->setContentSize(
      {std::max(size.width, getContentWidth()), std::max(size.height, getContentHeight())});
  moveContainer(clamped(firstPosition() + scrolled, firstPosition(), lastPosition()));
}

void ScrollView::onSizeChanged() { setInnerSize(getInnerSize()); }

void ScrollView::setScrollBarEnabled(bool enabled) {
  showsBar_ = enabled;
  placeBar();
}

void ScrollView::placeBar() {
  const bool vertical = direction_ != ScrollDirection::Horizontal;
  const float length = vertical ? getContentHeight() : getContentWidth();
  const float inner = vertical ? getInnerSize().height : getInnerSize().width;
  bar_->setVisible(showsBar_ && inner > length);
  if (!bar_->isVisible()) return;
  const float size = length * length / inner;
  const float share = (vertical ? 100 - getPercent().y : getPercent().x) / 100;
  const float place = (length - size) * std::clamp(share, 0.0F, 1.0F);
  bar_->setContentSize(vertical ? Size{kBarWidth, size} : Size{size, kBarWidth});
  bar_->setPosition(vertical ? Vec2{getContentWidth() - kBarWidth, place} : Vec2{place, 0});
}

void ScrollView::moveContainer(Vec2 position) {
  container_->setPosition(position);
  placeBar();
  scrolled_();
}

Vec2 ScrollView::getPercent() const {
  const Vec2 first = firstPosition();
  const Vec2 way = lastPosition() - first;
  const Vec2 done = container_->getPosition() - first;
  return {way.x == 0 ? 0 : done.x / way.x * 100, way.y == 0 ? 0 : done.y / way.y * 100};
}

void ScrollView::jumpToPercent(Vec2 percent) {
  stopScrolling();
  const Vec2 way = lastPosition() - firstPosition();
  moveContainer(firstPosition() + Vec2{way.x * std::clamp(percent.x, 0.0F, 100.0F) / 100,
                                       way.y * std::clamp(percent.y, 0.0F, 100.0F) / 100});
}

void ScrollView::scrollToPercent(Vec2 percent, double seconds) {
  const Vec2 start = container_->getPosition();
  jumpToPercent(percent);
  const Vec2 target = container_->getPosition();
  moveContainer(start);
  glideTo(target, seconds);
}

void ScrollView::stopScrolling() { motion_.stop(); }

void ScrollView::glideTo(Vec2 position, double seconds) {
  stopScrolling();
  const Vec2 start = container_->getPosition();
  if (start == position) return;
  motion_ = scheduleUpdate({this, [this, start, position, seconds, passed = 0.0](double dt) mutable {
                              passed += dt;
                              const float left = std::max(0.0F, 1 - static_cast<float>(passed / seconds));
                              const float done = 1 - left * left * left;
                              if (left == 0) stopScrolling();
                              moveContainer(left == 0 ? position : start + (position - start) * done);
                            }});
}

Vec2 ScrollView::allowed(Vec2 offset) const {
  if (direction_ == ScrollDirection::Vertical) offset.x = 0;
  if (direction_ == ScrollDirection::Horizontal) offset.y = 0;
  return offset;
}

void ScrollView::onTouch(TouchPhase phase, const Touch& touch) { follow(phase, touch); }

bool ScrollView::follow(TouchPhase phase, const Touch& touch) {
  switch (phase) {
    case TouchPhase::Began:
      stopScrolling();
      dragging_ = false;
      speed_ = {};
      lastDrag_ = deviceClock().steady();
      break;
    case TouchPhase::Moved:
      if (!dragging_ && allowed(touch.position - touch.start).length() >= kDragStart) dragging_ = true;
      if (dragging_) drag(touch);
      break;
    default:
      if (dragging_) letGo();
      return std::exchange(dragging_, false);
  }
  return dragging_;
}

void ScrollView::drag(const Touch& touch) {
  Vec2 offset = allowed(convertToNode(touch.position) - convertToNode(touch.previous));
  const double now = deviceClock().steady();
  const auto passed = static_cast<float>(std::max(now - std::exchange(lastDrag_, now), 0.001));
  speed_ = speed_ * 0.4F + offset * (0.6F / passed);
  const Vec2 before = container_->getPosition();
  const bool beyond = clamped(before, firstPosition(), lastPosition()) != before;
  if (beyond) offset = offset * kPullBeyondEnd;
  const Vec2 position = before + offset;
  moveContainer(bounces_ ? position : clamped(position, firstPosition(), lastPosition()));
}

Vec2 ScrollView::restingPlace(Vec2 position, Vec2 speed) const {
  const bool isThrown = speed.length() > kLeastThrow;
  return clamped(isThrown ? position + speed * static_cast<float>(kGlide) : position, firstPosition(),
                 lastPosition());
}

void ScrollView::letGo() {
  // A finger that rested before it left throws nothing.
  if (deviceClock().steady() - lastDrag_ > 0.1) speed_ = {};
  const Vec2 position = container_->getPosition();
  const bool beyond = clamped(position, firstPosition(), lastPosition()) != position;
  glideTo(restingPlace(position, beyond ? Vec2() : speed_), beyond ? kComeBack : 3 * kGlide);
}

}  // namespace engine
