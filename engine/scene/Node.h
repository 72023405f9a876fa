#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/core/Value.h"
#include "engine/scene/Scheduler.h"
#include "engine/scene/Touch.h"

namespace engine {

class Action;
class Node;
class Renderer;
class Shader;
using ActionPtr = std::shared_ptr<Action>;
using NodePtr = std::shared_ptr<Node>;

/// One element of the scene tree. Parents keep their children; everybody else points to nodes without
/// keeping them (Weak) or shares them (NodePtr). Setting a property to the value it has costs nothing.
class Node : public Object, public std::enable_shared_from_this<Node> {
 public:
  Node();
  ~Node() override;
  Node(const Node&) = delete;
  Node& operator=(const Node&) = delete;

  // --- tree ---
  /// Equal z levels are drawn in the order of arrival, later ones above. Without a level the child keeps its
  /// own.
  void addChild(NodePtr child, int z);
  void addChild(const NodePtr& child) { addChild(child, child->z_); }
  /// Leaves the parent and, with its exit steps, the scene at once; the memory goes at the end of the frame.
  void removeSelf();
  void removeAllChildren();
  Node* getParent() const { return parent_; }
  /// In drawing order.
  const std::vector<NodePtr>& getChildren() const;
  /// The first child of that name in order of arrival.
  Node* getChildByName(std::string_view name) const;
  void setZOrder(int z);
  int getZOrder() const { return z_; }
  /// Whether the node belongs to the running scene.
  bool isRunning() const { return running_; }
  /// Whether it was added to the parent earlier than a sibling.
  bool arrivedBefore(const Node& sibling) const { return arrival_ < sibling.arrival_; }

  /// Visits every descendant before its ancestors, this node last; without `recursive` only this node.
  /// Stops when `visit` answers false, and then answers false itself.
  bool traverseChildren(const std::function<bool(Node&)>& visit, bool recursive = true);

  // --- name and data ---
  const std::string& getName() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }
  int getTag() const { return tag_; }
  void setTag(int tag) { tag_ = tag; }
  /// One value of its own, and values by key, that code keeps on the node.
  void setExData(Value value);
  void setExData(std::string_view key, Value value);
  const Value& getExData() const;
  const Value& getExData(std::string_view key) const;

  /// Gives the node a part that acts on it, lives and dies with it. There is one of each type: a new one
  /// takes the place of the old one.
  template <class T, class... Args>
  T& attach(Args&&... args) {
    auto part = std::make_shared<T>(*this, std::forward<Args>(args)...);
    keepPart(part);
    return *part;
  }
  /// Null when the node has no such part.
  template <class T>
  T* getPart() const {
    return static_cast<T*>(findPart(typeid(T)));
  }

  // --- place and look ---
  /// Where the anchor point lies in the parent.
  void setPosition(Vec2 position);
  Vec2 getPosition() const { return position_; }
  void setPositionX(float x) { setPosition({x, position_.y}); }
  void setPositionY(float y) { setPosition({position_.x, y}); }
  float getPositionX() const { return position_.x; }
  float getPositionY() const { return position_.y; }
  void moveVec2(Vec2 offset) { setPosition(position_ + offset); }
  void setAnchorPoint(Vec2 anchor);
  Vec2 getAnchorPoint() const { return anchor_; }
  void setContentSize(Size size);
  Size getContentSize() const { return size_; }
  void setContentWidth(float width) { setContentSize({width, size_.height}); }
  void setContentHeight(float height) { setContentSize({size_.width, height}); }
  float getContentWidth() const { return size_.width; }
  float getContentHeight() const { return size_.height; }
  void setScale(float scale) { setScale(scale, scale); }
  void setScale(float x, float y);
  float getScaleX() const { return scaleX_; }
  float getScaleY() const { return scaleY_; }
  /// The product of the scales from this node up to the root.
  float getTotalScaleX() const;
  float getTotalScaleY() const;
  /// Degrees, clockwise.
  void setRotation(float degrees);
  float getRotation() const { return rotation_; }
  void setSkew(float degreesX, float degreesY);

  void setVisible(bool visible);
  bool isVisible() const { return visible_; }
  /// Visible with all its ancestors.
  bool isShow() const;
  void setChildrenVisible(bool visible);
  /// 0 to 255.
  void setOpacity(int opacity);
  int getOpacity() const { return opacity_; }
  /// Multiplied into what the node and its children draw.
  void setColor(Color color);
  Color getColor() const { return color_; }
  /// Whether colour and opacity reach the children; they do at first.
  void setCascade(bool cascade);
  /// Draws the node itself, without its children, in another way; null in the usual one.
  void setShader(std::shared_ptr<const Shader> shader);
  const Shader* getShader() const;

  /// Half the parent's width and height, or only one of them.
  enum class Center { Both, Horizontal, Vertical };
  void alignCenter(Center center = Center::Both);
  /// At a share of the parent's size; nothing without a parent.
  void setRelativePos(float shareX, float shareY);

  // --- coordinates ---
  Affine getTransform() const;
  Affine getWorldTransform() const;
  Vec2 convertToWorld(Vec2 local) const { return getWorldTransform().apply(local); }
  Vec2 convertToNode(Vec2 world) const { return getWorldTransform().inverse().apply(world); }
  /// The world position of the node's lower left corner; widgets answer with their anchor point.
  virtual Vec2 getWorldPosition() const { return convertToWorld({0, 0}); }
  /// Whether a world position lies within the content size.
  bool contains(Vec2 world) const;

  // --- time: all of it rests while the node is paused or outside the running scene ---
  void setPaused(bool paused) { paused_ = paused; }
  bool rests() const { return paused_ || !running_; }
  void runAction(ActionPtr action);
  void runSeq(std::vector<ActionPtr> actions);
  /// Also ends the delayed and repeated calls below.
  void stopAllActions();
  bool isActing() const;
  /// Folds the node up and hides it; `open` shows it again.
  void pack(double seconds = 0.3);
  void open(double seconds = 0.3);
  Timer schedule(Handler<void(double)> function, double interval);
  Timer scheduleUpdate(Handler<void(double)> function);
  Timer doSthDelay(Callback function, double seconds);

  // --- touches ---
  /// Replaces the listener; an empty one takes no touches.
  void setTouchListener(TouchListener listener);
  const TouchListener* getTouchListener() const;

  // --- drawing ---
  /// The node and all in it draw nothing beyond this rectangle of its own space. While that is out of view
  /// they cost next to nothing, which counts where thousands stand on a map.
  void setReach(const Rect& reach);
  /// Draws the node with its children; the transform, colour and opacity are those of its parent.
  virtual void visit(Renderer& renderer, const Affine& parentTransform, Color parentColor,
                     float parentOpacity);

 protected:
  friend class ActionManager;
  friend class ClippingNode;
  friend class Director;
  friend class TouchDispatcher;

  /// For subclasses: the node has entered the running scene, or has left it. Its children follow.
  virtual void onEnter() {}
  virtual void onExit() {}
  virtual void onSizeChanged() {}
  /// Draws the node itself, without children.
  virtual void draw(Renderer&) {}
  /// Whether a touch at this world position can reach the children.
  virtual bool letsTouchesIn(Vec2) const { return true; }
  /// The mouse wheel was turned at this world position, so many steps to the right and up. Answers whether
  /// the node has taken that; otherwise its parent is asked.
  virtual bool onWheel(Vec2 /*position*/, Vec2 /*steps*/) { return false; }

  /// To be called whenever something that is drawn changes.
  void changed();
  /// What this frame draws with; valid inside `draw`.
  const Affine& drawTransform() const { return drawTransform_; }
  Color drawColor() const { return drawColor_; }
  float drawOpacity() const { return drawOpacity_; }

 private:
  struct Extras;  // what few nodes have

  void keepPart(std::shared_ptr<Object> part);
  Object* findPart(const std::type_info& type) const;
  void enter();
  void exit();
  void sortChildren() const;
  Timer keep(Timer timer);
  Extras& extras();

  Node* parent_ = nullptr;
  mutable std::vector<NodePtr> children_;
  mutable bool childrenSorted_ = true;
  std::uint32_t arrival_ = 0;
  std::uint32_t arrivals_ = 0;
  int z_ = 0;
  bool running_ = false;
  bool paused_ = false;
  bool visible_ = true;
  bool cascade_ = true;
  bool changed_ = true;

  Vec2 position_;
  Vec2 anchor_;
  Size size_;
  float scaleX_ = 1;
  float scaleY_ = 1;
  float rotation_ = 0;
  Vec2 skew_;
  int opacity_ = 255;
  Color color_;

  mutable Affine transform_;
  mutable bool transformStale_ = true;
  Affine drawTransform_;
  Color drawColor_;
  float drawOpacity_ = 1;

  int tag_ = -1;
  std::string name_;
  std::unique_ptr<Extras> extras_;
};

}  // namespace engine
