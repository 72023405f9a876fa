#include "engine/widgets/Widget.h"

#include "engine/widgets/ScrollView.h"

namespace engine {

Widget::Widget() {
  setAnchorPoint({0.5F, 0.5F});
  setTag(0);
}

void Widget::setTouchEnabled(bool enabled) {
  touchEnabled_ = enabled;
  listen();
}

void Widget::setSwallowTouches(bool swallows) {
  swallows_ = swallows;
  listen();
}

void Widget::setEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  onLookChanged();
}

void Widget::setPressed(bool pressed) {
  if (pressed_ == pressed) return;
  pressed_ = pressed;
  onLookChanged();
}

void Widget::listen() {
  if (!touchEnabled_) {
    setTouchListener({});
    return;
  }
  const auto reportAs = [this](TouchPhase phase) {
    return Handler<void(const Touch&)>(this, [this, phase](const Touch& touch) { report(phase, touch); });
  };
  setTouchListener({.began = {this,
                              [this](const Touch& touch) {
                                if (!enabled_ || !isHit(touch.position)) return false;
                                report(TouchPhase::Began, touch);
                                return true;
                              }},
                    .moved = reportAs(TouchPhase::Moved),
                    .ended = reportAs(TouchPhase::Ended),
                    .cancelled = reportAs(TouchPhase::Canceled),
                    .swallows = swallows_});
}

void Widget::report(TouchPhase phase, const Touch& touch) {
  if (phase == TouchPhase::Began) {
    scroller_ = getScrollView();
  } else if (!pressed_) {
    // The scroll view has taken the touch.
    if (ScrollView* scroller = scroller_.get()) scroller->follow(phase, touch);
    return;
  }
  if (ScrollView* scroller = scroller_.get(); scroller && scroller->follow(phase, touch)) {
    phase = TouchPhase::Canceled;
  }
  if (phase == TouchPhase::Ended && !isHit(touch.position)) phase = TouchPhase::Canceled;
  setPressed(phase == TouchPhase::Began || phase == TouchPhase::Moved);
  onTouch(phase, touch);
  touched_(*this, phase);
}

void Widget::onTouch(TouchPhase, const Touch&) {}

bool Widget::isHit(Vec2 world) const {
  return contains(world) && !(hole_ && hole_->contains(convertToNode(world)));
}

ScrollView* Widget::getScrollView() const {
  for (Node* node = getParent(); node; node = node->getParent()) {
    if (auto* scroller = dynamic_cast<ScrollView*>(node)) return scroller;
  }
  return nullptr;
}

Vec2 Widget::getWorldPosition() const {
  return convertToWorld({getContentWidth() * getAnchorPoint().x, getContentHeight() * getAnchorPoint().y});
}

void Widget::refreshLayout() {
  for (const NodePtr& child : getChildren()) {
    if (auto* widget = dynamic_cast<Widget*>(child.get())) widget->applyRules(getContentSize());
  }
}

namespace {

/// One axis: from the near edge, from the far edge, or both; then a percentage.
void place(float parent, std::optional<float> near, std::optional<float> far, std::optional<float> percent,
           std::optional<float> percentSize, float anchor, float& position, float& size) {
  if (percentSize) size = parent * *percentSize / 100;
  if (near && far) size = parent - *near - *far;
  if (near) {
    position = *near + size * anchor;
  } else if (far) {
    position = parent - *far - size * (1 - anchor);
  } else if (percent) {
    position = parent * *percent / 100;
  }
}

}  // namespace

void Widget::applyRules(Size parent) {
  Vec2 position = getPosition();
  Size size = getContentSize();
  const Vec2 anchor = getAnchorPoint();
  place(parent.width, rules_.left, rules_.right, rules_.percentX, rules_.percentWidth, anchor.x, position.x,
        size.width);
  place(parent.height, rules_.bottom, rules_.top, rules_.percentY, rules_.percentHeight, anchor.y, position.y,
        size.height);
  const bool resized = size != getContentSize();
  setContentSize(size);
  setPosition(position);
  if (resized) refreshLayout();
}

}  // namespace engine
