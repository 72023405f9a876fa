#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/widgets/LayoutRules.h"

namespace engine {

class Attributes;
struct Blueprint;
struct Insets;
struct Picture;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Canceled = 3 };

/// Base of all controls: touches, what the layout file says of it, and its place in the parent.
class Widget : public Node {
 public:
  using TouchFunction = Handler<void(Widget&, TouchPhase)>;

  Widget();

  // --- touches: began, then moved, and at last ended inside the widget or canceled; one finger at a time ---
  void setTouchEnabled(bool enabled);
  bool isTouchEnabled() const { return touchEnabled_; }
  /// Replaces the function before.
  void setTouchFunction(TouchFunction function) { touched_ = std::move(function); }
  /// Whether what lies below gets no touches where this widget is; so it is at first.
  void setSwallowTouches(bool swallows);
  /// How far beyond its edges the widget can be touched.
  void setTouchMargin(Vec2 margin) { touchMargin_ = margin; }
  /// Touches inside this rectangle of the widget go to what lies below.
  void setTouchHole(std::optional<Rect> hole) { touchHole_ = hole; }
  /// A disabled widget and its children take no touches, and it shows that.
  void setEnabled(bool enabled);
  bool isEnabled() const { return enabled_; }
  bool isPressed() const { return pressed_; }

  // --- what the layout file says ---
  /// Takes it over. Controls read their own attributes after those of their base.
  virtual void setUp(Attributes& attributes);
  /// Adds what stands inside the widget's element.
  virtual void addContent(std::shared_ptr<Widget> child);
  /// The name of the layout whose root this is.
  void setLayoutName(std::string name) { layoutName_ = std::move(name); }
  const std::string& getLayoutName() const { return layoutName_; }
  /// The tag as the layout file gives it, whatever `setTag` does later.
  void setOriTag(int tag) { oriTag_ = tag; }
  int getOriTag() const { return oriTag_; }
  void storeOriTag() { oriTag_ = getTag(); }
  /// Short tags that tell the client more about the widget.
  void setUserData(std::vector<std::string> userData) { userData_ = std::move(userData); }
  const std::vector<std::string>& getUserData() const { return userData_; }
  /// The name of what a click does, for whoever owns the layout.
  void setCallbackName(std::string name) { callbackName_ = std::move(name); }
  const std::string& getCallbackName() const { return callbackName_; }

  // --- place and look ---
  void setLayoutRules(const LayoutRules& rules) { rules_ = rules; }
  const LayoutRules& getLayoutRules() const { return rules_; }
  /// Applies the rules of the direct children against the present size.
  virtual void refreshLayout();
  /// Shows the widget's own pictures without their colours.
  void setGray(bool gray);
  /// Widgets answer with their anchor point.
  Vec2 getWorldPosition() const override;

 protected:
  /// Whether a touch here is meant for the widget.
  virtual bool isHit(Vec2 world) const;
  /// For controls that do more than report; the touch function is called after it.
  virtual void onTouch(TouchPhase, const Touch&) {}
  /// Whether `onTouch` also hears of touches that a child has taken.
  virtual bool followsChildren() const { return false; }
  /// The touch goes on without counting as a press of this widget.
  void cancelPress();
  /// The parent has placed its children.
  virtual void onPlaced() {}
  /// Pressed, released, enabled or disabled.
  virtual void onLookChanged() { changed(); }
  /// Takes the width and height of a new picture where the layout gives none.
  void takeSize(const Picture& picture, const Insets& insets);
  bool letsTouchesIn(Vec2) const override { return enabled_; }

 private:
  friend class Layouts;

  void listen();
  bool begin(const Touch& touch, bool takenByChild);
  void follow(TouchPhase phase, const Touch& touch);
  void setPressed(bool pressed);
  void applyRules(Size parent);

  bool touchEnabled_ = false;
  bool enabled_ = true;
  bool swallows_ = true;
  bool pressed_ = false;
  std::optional<int> finger_;
  Vec2 touchMargin_;
  std::optional<Rect> touchHole_;
  TouchFunction touched_;

  LayoutRules rules_;
  bool ownWidth_ = false;
  bool ownHeight_ = false;
  int oriTag_ = -1;
  std::string layoutName_;
  std::string callbackName_;
  std::vector<std::string> userData_;
  std::shared_ptr<const Blueprint> blueprint_;
};

}  // namespace engine
