/*
 * Gives a node touches, layout rules and the settings that a layout holds. A finger enters through
 * begin(), which remembers it in finger_; follow() then hands its phases to onTouch() and, while
 * the widget is pressed, to touched_. setUp() reads the settings and rules_, and applyRules()
 * turns these into place and size from the parent's size. refreshLayout() does so for the child
 * widgets, and each child whose size changes goes on to its own.
 */
#include "engine/widgets/Widget.h"

#include "engine/draw/NineSlice.h"
#include "engine/draw/Shader.h"
#include "engine/widgets/Attributes.h"

namespace engine {

Widget::Widget() {
  setAnchorPoint({0.5F, 0.5F});
  setTag(0);
}

// --- touches ---

void Widget::setTouchEnabled(bool enabled) {
  if (touchEnabled_ == enabled) return;
  touchEnabled_ = enabled;
  listen();
}

void Widget::setSwallowTouches(bool swallows) {
  if (swallows_ == swallows) return;
  swallows_ = swallows;
  listen();
}

void Widget::listen() {
  if (!touchEnabled_) {
    setTouchListener({});
    return;
  }
  const auto followAs = [this](TouchPhase phase) {
    return Handler<void(const Touch&)>(this, [this, phase](const Touch& touch) { follow(phase, touch); });
  };
  // The listener takes the value of swallows_ at this moment, so a change of that flag has to call
  // listen() again.
  setTouchListener({.began = {this, [this](const Touch& touch) { return begin(touch, false); }},
                    .moved = followAs(TouchPhase::Moved),
                    .ended = followAs(TouchPhase::Ended),
                    .cancelled = followAs(TouchPhase::Canceled),
                    .beganInside = {this, [this](const Touch& touch) { return begin(touch, true); }},
                    .swallows = swallows_});
}

bool Widget::begin(const Touch& touch, bool takenByChild) {
  if (!enabled_ || !isHit(touch.position) || (takenByChild && !followsChildren())) return false;
  if (finger_) return !takenByChild;  // another finger does nothing here, nor to what lies below
  // Must be set before follow(), which ignores touches of any other finger.
  finger_ = touch.id;
  // Where a child has the touch, this widget follows along unpressed: onTouch() gets the phases,
  // touched_ doesn't.
  setPressed(!takenByChild);
  follow(TouchPhase::Began, touch);
  return true;
}

void Widget::follow(TouchPhase phase, const Touch& touch) {
  if (touch.id != finger_) return;
  // A press counts only if the widget still takes touches, shows and is under the finger when it
  // lifts; otherwise it ends as Canceled.
  if (phase == TouchPhase::Ended && !(touchEnabled_ && isShow() && isHit(touch.position))) {
    phase = TouchPhase::Canceled;
  }
  const bool isOver = phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
  // Released before the handlers run, so the widget is free for a new finger by then.
  if (isOver) finger_.reset();
  onTouch(phase, touch);
  // If onTouch() has called cancelPress(), touched_ has already had its Canceled and mustn't hear
  // a second end.
  if (!pressed_) return;
  if (isOver) setPressed(false);
  touched_(*this, phase);
}

void Widget::cancelPress() {
  if (!pressed_) return;
  // finger_ stays set, so onTouch() still gets the rest of this finger's way.
  setPressed(false);
  touched_(*this, TouchPhase::Canceled);
}

void Widget::setPressed(bool pressed) {
  if (pressed_ == pressed) return;
  pressed_ = pressed;
  onLookChanged();
}

void Widget::setEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  onLookChanged();
}

bool Widget::isHit(Vec2 world) const {
  const Vec2 point = convertToNode(world);
  // The margin widens each side: 100 by 40 with a margin of 10 and 5 is hit from -10 to 110 and
  // from -5 to 45. The hole is in the widget's own coordinates too.
  const Rect area{-touchMargin_.x, -touchMargin_.y, getContentWidth() + 2 * touchMargin_.x,
                  getContentHeight() + 2 * touchMargin_.y};
  return area.contains(point) && !(touchHole_ && touchHole_->contains(point));
}

// --- what the layout file says ---

void Widget::setUp(Attributes& a) {
  setName(a.text("name"));
  setTag(a.whole("tag", 0));
  storeOriTag();
  userData_ = a.words("user");
  callbackName_ = a.text("click");

  // The present values are the defaults, so what a constructor has set, such as touch in Slider,
  // holds unless the layout says otherwise.
  setTouchEnabled(a.flag("touch", touchEnabled_));
  setSwallowTouches(a.flag("swallow", swallows_));
  setTouchMargin(a.pair("touchMargin", touchMargin_));
  setEnabled(a.flag("enabled", enabled_));

  const Length x = a.length("x");
  const Length y = a.length("y");
  const Length width = a.length("width");
  const Length height = a.length("height");
  rules_ = {.left = a.number("left"),
            .right = a.number("right"),
            .top = a.number("top"),
            .bottom = a.number("bottom"),
            .percentX = x.percent,
            .percentY = y.percent,
            .percentWidth = width.percent,
            .percentHeight = height.percent};
  // A side set by units or by rules is the widget's own, and takeSize() leaves it alone.
  ownWidth_ = width.units || rules_.giveWidth();
  ownHeight_ = height.units || rules_.giveHeight();
  setAnchorPoint(a.pair("anchor", getAnchorPoint()));
  setContentSize({width.units.value_or(0), height.units.value_or(0)});
  setPosition({x.units.value_or(0), y.units.value_or(0)});
  setZOrder(a.whole("z", 0));
  const Vec2 scale = a.pair("scale", {1, 1});
  setScale(scale.x, scale.y);
  setRotation(a.number("rotation", 0));

  setVisible(a.flag("visible", true));
  setOpacity(a.whole("opacity", getOpacity()));
  setColor(a.color("color", getColor()));
  setGray(a.flag("gray", false));
}

void Widget::addContent(std::shared_ptr<Widget> child) {
  // Read before the move, which leaves child empty.
  const int z = child->getZOrder();
  addChild(std::move(child), z);
}

// --- place and look ---

void Widget::refreshLayout() {
  std::vector<Widget*> placed;
  for (const NodePtr& child : getChildren()) {
    if (auto* widget = dynamic_cast<Widget*>(child.get())) placed.push_back(widget);
  }
  for (Widget* widget : placed) widget->applyRules(getContentSize());
  // A second pass, because a text measures the room up to its neighbours here, and these must all
  // have their places first.
  for (Widget* widget : placed) widget->onPlaced();
}

void Widget::applyRules(Size parent) {
  Vec2 position = getPosition();
  Size size = getContentSize();
  rules_.apply(parent, getAnchorPoint(), position, size);
  const bool resized = size != getContentSize();
  setContentSize(size);
  setPosition(position);
  // Children's rules depend on this size alone, so a mere move needn't go down the tree.
  if (resized) refreshLayout();
}

void Widget::takeSize(const Picture& picture, const Insets& insets) {
  if (!picture) return;
  const Size before = getContentSize();
  const Size size = picture.getSize();
  // The room comes off on both sides: a picture 100 wide with a room of 8 gives 84.
  setContentSize({ownWidth_ ? before.width : size.width - 2 * insets.room,
                  ownHeight_ ? before.height : size.height - 2 * insets.room});
  if (getContentSize() == before) return;
  // What keeps to an edge was placed by the size before.
  refreshLayout();
  if (const auto* parent = dynamic_cast<const Widget*>(getParent())) applyRules(parent->getContentSize());
}

void Widget::setGray(bool gray) {
  // Made at the first call and shared by all gray widgets. The weights add up to 1, so white stays
  // white.
  static const auto shader =
      std::make_shared<const Shader>("texel.rgb = vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114)));");
  setShader(gray ? shader : nullptr);
}

Vec2 Widget::getWorldPosition() const {
  // The anchor point in the world, not the lower left corner.
  return convertToWorld({getContentWidth() * getAnchorPoint().x, getContentHeight() * getAnchorPoint().y});
}

}  // namespace engine
