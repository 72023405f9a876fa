/*
 * Implements the scene tree: ownership, entering and leaving, cached transforms, timed work and
 * drawing. Parents own children through shared pointers, while parent_ is a plain back pointer
 * that is cleared on removal and destruction. Setters store a value, mark the cached transform
 * stale where geometry is concerned, and call changed, whose mark climbs to the root and makes the
 * director draw again. visit then walks down, clears the marks and hands each child its inherited
 * transform, colour and opacity.
 */
#include "engine/scene/Node.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <optional>

#include "engine/Engine.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/Action.h"
#include "engine/scene/ActionManager.h"
#include "engine/scene/Director.h"

namespace engine {
namespace {

float radians(float degrees) { return degrees * std::numbers::pi_v<float> / 180; }

}  // namespace

// Allocated by the first write through extras(). Readers check extras_ for null and answer with a
// default, so that asking a plain node allocates nothing.
struct Node::Extras {
  Value single;
  Value keyed;
  TouchListener touches;
  std::shared_ptr<const Shader> shader;
  std::optional<Rect> reach;
  std::vector<std::shared_ptr<Object>> parts;
  // Under way, for stopAllActions; the director and the scheduler keep them.
  std::vector<std::weak_ptr<Action>> actions;
  std::vector<Timer> timers;
};

Node::Node() = default;

Node::~Node() {
  // Others may still share a child, which must not be left with a pointer to a destroyed parent.
  for (const auto& child : children_) child->parent_ = nullptr;
}

Node::Extras& Node::extras() {
  if (!extras_) extras_ = std::make_unique<Extras>();
  return *extras_;
}

// --- tree ---

void Node::addChild(NodePtr child, int z) {
  if (child->parent_) child->removeSelf();
  child->parent_ = this;
  child->z_ = z;
  child->arrival_ = ++arrivals_;
  // The list stays sorted only if the newcomer belongs at the end: after levels 0 and 5, adding 5
  // keeps it so, while adding 3 leaves the sorting to the next sortChildren.
  childrenSorted_ = childrenSorted_ && (children_.empty() || children_.back()->z_ <= z);
  children_.push_back(child);
  child->changed_ = false;  // so that the mark climbs up to the root
  child->changed();
  // Comes last, so that onEnter already finds the parent and the place in the tree.
  if (running_) child->enter();
}

void Node::removeSelf() {
  if (!parent_) return;
  // Erasing the node from the parent's list may drop the last other reference, so this one keeps
  // it alive to the end of the method.
  const NodePtr self = shared_from_this();
  // Exit steps run while parent_ is still set, so they can still reach the parent.
  if (running_) exit();
  if (!parent_) return;  // an exit step has removed it already
  std::erase(parent_->children_, self);
  parent_->changed();
  parent_ = nullptr;
  director().keepUntilFrameEnd(self);
}

void Node::removeAllChildren() {
  // Copied, because removeSelf erases from children_. The check of parent_ below skips children
  // that an exit step has already removed or moved elsewhere.
  const auto children = children_;
  for (const auto& child : children) {
    if (child->parent_ == this) child->removeSelf();
  }
}

// Arrival numbers break ties, since std::sort alone would not keep equal levels in order. Levels
// 0, 0, -1 with arrivals 1, 2, 3 come out as arrivals 3, 1, 2.
void Node::sortChildren() const {
  if (childrenSorted_) return;
  std::sort(children_.begin(), children_.end(), [](const NodePtr& a, const NodePtr& b) {
    return a->z_ != b->z_ ? a->z_ < b->z_ : a->arrival_ < b->arrival_;
  });
  childrenSorted_ = true;
}

// The reference is to the live list: adding or removing children invalidates its iterators, so
// code that runs callbacks while looping takes a copy.
const std::vector<NodePtr>& Node::getChildren() const {
  sortChildren();
  return children_;
}

// Compares arrival numbers instead of sorting. As setZOrder gives a new number, a node that
// changed its level counts as the latest arrival here too.
Node* Node::getChildByName(std::string_view name) const {
  Node* first = nullptr;
  for (const auto& child : children_) {
    if (child->name_ == name && (!first || child->arrival_ < first->arrival_)) first = child.get();
  }
  return first;
}

void Node::setZOrder(int z) {
  if (z_ == z) return;
  z_ = z;
  if (!parent_) return;
  // A new arrival number puts the node above the siblings already on its new level. Setting the
  // same level again returns early and keeps its place.
  arrival_ = ++parent_->arrivals_;
  parent_->childrenSorted_ = false;
  changed();
}

bool Node::traverseChildren(const std::function<bool(Node&)>& visit, bool recursive) {
  if (recursive) {
    // The copy keeps the children alive and the loop valid while visit changes the tree.
    const auto children = getChildren();
    for (const auto& child : children) {
      if (!child->traverseChildren(visit, true)) return false;
    }
  }
  // An empty visit counts as true, so the walk goes on.
  return !visit || visit(*this);
}

void Node::enter() {
  if (running_) return;
  // Set before onEnter, so that children added there enter at once through addChild; the loop
  // below then finds them running and their enter does nothing.
  running_ = true;
  guarded([this] { onEnter(); });
  const auto children = getChildren();
  for (const auto& child : children) {
    // An enter step may have moved this child away or taken this node out of the scene, and then
    // the child must not enter from here.
    if (child->parent_ == this && running_) child->enter();
  }
}

void Node::exit() {
  if (!running_) return;
  running_ = false;  // first, as an exit step may remove this node once more
  guarded([this] { onExit(); });
  const auto children = getChildren();
  for (const auto& child : children) child->exit();
}

// --- data ---

void Node::setExData(Value value) { extras().single = std::move(value); }

void Node::setExData(std::string_view key, Value value) { extras().keyed.set(key, std::move(value)); }

const Value& Node::getExData() const {
  // Static, because the returned reference has to outlive the call.
  static const Value nothing;
  return extras_ ? extras_->single : nothing;
}

const Value& Node::getExData(std::string_view key) const {
  static const Value nothing;
  return extras_ ? extras_->keyed[key] : nothing;
}

void Node::keepPart(std::shared_ptr<Object> part) {
  auto& parts = extras().parts;
  const Object& added = *part;
  // Compares the dynamic types. attach has already built the new part by now, so old and new exist
  // side by side for a moment.
  std::erase_if(parts, [&added](const auto& old) { return typeid(*old) == typeid(added); });
  parts.push_back(std::move(part));
}

Object* Node::findPart(const std::type_info& type) const {
  if (!extras_) return nullptr;
  for (const auto& part : extras_->parts) {
    const Object& object = *part;
    // Only the exact type matches: a part of a derived class is not found by asking for its base.
    if (typeid(object) == type) return part.get();
  }
  return nullptr;
}

// --- place and look ---

void Node::changed() {
  // Stops at the first marked node, as the mark has climbed from there before. That makes repeated
  // changes within a frame cheap, but relies on visit clearing the marks.
  for (Node* node = this; node && !node->changed_; node = node->parent_) {
    node->changed_ = true;
    if (!node->visible_) return;  // nobody sees it
  }
}

void Node::setPosition(Vec2 position) {
  if (position_ == position) return;
  position_ = position;
  // Only this node's own matrix is cached. World transforms are multiplied anew on each call, so
  // descendants need no mark of their own.
  transformStale_ = true;
  changed();
}

void Node::setAnchorPoint(Vec2 anchor) {
  if (anchor_ == anchor) return;
  anchor_ = anchor;
  transformStale_ = true;
  changed();
}

void Node::setContentSize(Size size) {
  if (size_ == size) return;
  size_ = size;
  // The anchor is a share of the size, so a new size moves the origin: at anchor 0.5, growing from
  // 100 to 200 wide shifts it from -50 to -100 before scaling.
  transformStale_ = true;
  changed();
  onSizeChanged();
}

void Node::setScale(float x, float y) {
  if (scaleX_ == x && scaleY_ == y) return;
  scaleX_ = x;
  scaleY_ = y;
  transformStale_ = true;
  changed();
}

float Node::getTotalScaleX() const { return scaleX_ * (parent_ ? parent_->getTotalScaleX() : 1); }

float Node::getTotalScaleY() const { return scaleY_ * (parent_ ? parent_->getTotalScaleY() : 1); }

void Node::setRotation(float degrees) {
  if (rotation_ == degrees) return;
  rotation_ = degrees;
  transformStale_ = true;
  changed();
}

void Node::setSkew(float degreesX, float degreesY) {
  if (skew_ == Vec2{degreesX, degreesY}) return;
  skew_ = {degreesX, degreesY};
  transformStale_ = true;
  changed();
}

void Node::setVisible(bool visible) {
  if (visible_ == visible) return;
  // Hiding needs a redraw as much as showing does, so the node counts as visible until the mark
  // has climbed.
  visible_ = true;  // only from visible nodes does the mark climb, and this one may have it already
  changed_ = false;
  changed();
  visible_ = visible;
}

bool Node::isShow() const { return visible_ && (!parent_ || parent_->isShow()); }

void Node::setChildrenVisible(bool visible) {
  for (const auto& child : children_) child->setVisible(visible);
}

void Node::setOpacity(int opacity) {
  // Clamped before comparing, so 300 on a node at 255 changes nothing.
  opacity = std::clamp(opacity, 0, 255);
  if (opacity_ == opacity) return;
  opacity_ = opacity;
  changed();
}

void Node::setColor(Color color) {
  if (color_ == color) return;
  color_ = color;
  changed();
}

void Node::setCascade(bool cascade) {
  if (cascade_ == cascade) return;
  cascade_ = cascade;
  changed();
}

void Node::setShader(std::shared_ptr<const Shader> shader) {
  // Clearing a shader that was never set must not allocate the extras.
  if (!shader && !extras_) return;
  extras().shader = std::move(shader);
  changed();
}

const Shader* Node::getShader() const { return extras_ ? extras_->shader.get() : nullptr; }

void Node::alignCenter(Center center) {
  if (!parent_) return;
  const Size size = parent_->getContentSize();
  // Vertical leaves x alone, and Horizontal leaves y alone. In a parent of 640 by 1136 the anchor
  // point goes to 320, 568; it does not follow later changes of the parent's size.
  if (center != Center::Vertical) setPositionX(size.width / 2);
  if (center != Center::Horizontal) setPositionY(size.height / 2);
}

void Node::setRelativePos(float shareX, float shareY) {
  if (!parent_) return;
  const Size size = parent_->getContentSize();
  setPosition({size.width * shareX, size.height * shareY});
}

// --- coordinates ---

Affine Node::getTransform() const {
  if (!transformStale_) return transform_;
  float a = 1;
  float b = 0;
  float c = 0;
  float d = 1;
  if (rotation_ != 0) {
    // Positive angles turn counterclockwise in the matrix, while rotation_ counts clockwise, hence
    // the minus.
    const float angle = radians(-rotation_);
    a = d = std::cos(angle);
    b = std::sin(angle);
    c = -b;
  }
  if (skew_ != Vec2{}) {
    const float skewX = std::tan(radians(skew_.x));
    const float skewY = std::tan(radians(skew_.y));
    // The right-hand matrix applies first, so a point is scaled, then skewed, then rotated and at
    // last moved.
    const Affine skewed = Affine{a, b, c, d, 0, 0} * Affine{1, skewY, skewX, 1, 0, 0};
    a = skewed.a;
    b = skewed.b;
    c = skewed.c;
    d = skewed.d;
  }
  transform_ = {a * scaleX_, b * scaleX_, c * scaleY_, d * scaleY_, position_.x, position_.y};
  // Shifts the origin so that the anchor point lands on position_. With position 100, 50, anchor
  // 0.5, 0.5, size 40 by 20 and scale 2, the point -20, -10 maps to 60, 30, which becomes the
  // translation.
  const Vec2 origin = transform_.apply({-anchor_.x * size_.width, -anchor_.y * size_.height});
  transform_.tx = origin.x;
  transform_.ty = origin.y;
  transformStale_ = false;
  return transform_;
}

Affine Node::getWorldTransform() const {
  return parent_ ? parent_->getWorldTransform() * getTransform() : getTransform();
}

bool Node::contains(Vec2 world) const {
  // Testing in the node's own space keeps the check right for rotated and skewed nodes.
  return Rect{0, 0, size_.width, size_.height}.contains(convertToNode(world));
}

// --- time ---

void Node::runAction(ActionPtr action) {
  auto& actions = extras().actions;
  std::erase_if(actions, [](const auto& old) { return old.expired(); });
  // Stored before the next line moves the pointer away. The list holds weak references, so it does
  // not keep finished actions alive.
  actions.push_back(action);
  director().actions().run(*this, std::move(action));
}

void Node::runSeq(std::vector<ActionPtr> actions) { runAction(action::sequence(std::move(actions))); }

void Node::stopAllActions() {
  if (!extras_) return;
  // Both lists are emptied before anything in them is stopped, so the loops run over their own
  // copies.
  for (const auto& kept : std::exchange(extras_->actions, {})) {
    if (const ActionPtr action = kept.lock()) action->stop();
  }
  for (Timer& timer : std::exchange(extras_->timers, {})) timer.stop();
}

// Looks at actions only; a node with nothing but timers under way is not acting.
bool Node::isActing() const {
  return extras_ && std::any_of(extras_->actions.begin(), extras_->actions.end(), [](const auto& kept) {
           const ActionPtr action = kept.lock();
           return action && !action->isStopped();
         });
}

void Node::pack(double seconds) {
  // Hiding comes after the scaling, or the folding could not be seen.
  runSeq({action::scaleTo(seconds, getScaleX(), 0.01F, action::backIn), action::hide()});
}

// Aims at scale 1, whatever scale the node had before pack.
void Node::open(double seconds) { runSeq({action::show(), action::scaleTo(seconds, 1, action::backOut)}); }

Timer Node::keep(Timer timer) {
  auto& timers = extras().timers;
  // Dropping ended timers here keeps the list from growing on nodes that schedule again and again.
  std::erase_if(timers, [](const Timer& old) { return !old.isRunning(); });
  timers.push_back(timer);
  return timer;
}

Timer Node::schedule(Handler<void(double)> function, double interval) {
  return keep(scheduler().every(interval, std::move(function), this));
}

Timer Node::scheduleUpdate(Handler<void(double)> function) {
  // An interval of 0 is due at every scheduler update.
  if (function) return schedule(std::move(function), 0);
  printError("call scheduleUpdate with not callback!!!");
  return {};
}

Timer Node::doSthDelay(Callback function, double seconds) {
  return keep(scheduler().after(seconds, std::move(function), this));
}

// --- touches ---

void Node::setTouchListener(TouchListener listener) { extras().touches = std::move(listener); }

const TouchListener* Node::getTouchListener() const {
  // An empty listener is answered as null, so callers need only one check.
  return extras_ && extras_->touches ? &extras_->touches : nullptr;
}

// --- drawing ---

void Node::setReach(const Rect& reach) {
  extras().reach = reach;
  changed();
}

void Node::visit(Renderer& renderer, const Affine& parentTransform, Color parentColor, float parentOpacity) {
  // Cleared before drawing, so a change made while drawing marks the node again for the next
  // frame.
  changed_ = false;
  if (!visible_) return;
  drawTransform_ = parentTransform * getTransform();
  // Leaving here skips the children too, which is why the reach has to cover them.
  if (extras_ && extras_->reach &&
      !drawTransform_.bounds(*extras_->reach).intersects(renderer.getVisibleArea())) {
    return;
  }
  drawColor_ = color_ * parentColor;
  drawOpacity_ = parentOpacity * static_cast<float>(opacity_) / 255;
  // Without cascade the children inherit what this node was given, skipping its own colour and
  // opacity.
  const Color childColor = cascade_ ? drawColor_ : parentColor;
  const float childOpacity = cascade_ ? drawOpacity_ : parentOpacity;

  // Children below zero lie under the node itself.
  sortChildren();
  // These iterators run over the live list, so drawing must not add, remove or reorder children of
  // this node.
  auto child = children_.begin();
  for (; child != children_.end() && (*child)->z_ < 0; ++child) {
    (*child)->visit(renderer, drawTransform_, childColor, childOpacity);
  }
  const Shader* shader = getShader();
  if (shader) renderer.setShader(shader);
  draw(renderer);
  // Reset at once, so that the shader does not reach the children drawn next.
  if (shader) renderer.setShader(nullptr);
  for (; child != children_.end(); ++child) {
    (*child)->visit(renderer, drawTransform_, childColor, childOpacity);
  }
}

}  // namespace engine
