#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class ScrollView;

enum class TouchPhase { Began = 0, Moved = 1, Ended = 2, Canceled = 3 };

/// Where a widget lies in its parent, for parents that change their size. Distances are measured from the
/// parent's edges; two opposite ones stretch the widget. Percentages are shares of the parent's size.
struct LayoutRules {
  std::optional<float> left;
  std::optional<float> right;
  std::optional<float> top;
  std::optional<float> bottom;
  std::optional<float> percentX;
  std::optional<float> percentY;
  std::optional<float> percentWidth;
  std::optional<float> percentHeight;
};

/// Base of all controls: touches, what the layout file says of it, and its place in the parent.
class Widget : public Node {
 public:
  using TouchFunction = Handler<void(Widget&, TouchPhase)>;

  Widget();

  // --- touches: began, then moved, and at last ended inside the widget or canceled ---
  void setTouchEnabled(bool enabled);
  bool isTouchEnabled() const { return touchEnabled_; }
  /// Replaces the function before.
  void setTouchFunction(TouchFunction function) { touched_ = std::move(function); }
  /// Whether what lies below gets no touches where this widget is; so it is at first.
  void setSwallowTouches(bool swallows);
  /// Touches inside this rectangle of the widget go to what lies below.
  void setTouchHole(const Rect& hole) { hole_ = hole; }
  /// A disabled widget takes no touches and shows it.
  void setEnabled(bool enabled);
  bool isEnabled() const { return enabled_; }
  bool isPressed() const { return pressed_; }

  // --- what the layout file says ---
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

  void setLayoutRules(const LayoutRules& rules) { rules_ = rules; }
  const LayoutRules& getLayoutRules() const { return rules_; }
  /// Applies the rules of the direct children against the present size.
  void refreshLayout();

  /// Widgets answer with their anchor point.
  Vec2 getWorldPosition() const override;

 protected:
  /// Whether a touch here is meant for the widget.
  virtual bool isHit(Vec2 world) const;
  /// For controls that do more than report; the touch function is called after it.
  virtual void onTouch(TouchPhase phase, const Touch& touch);
  /// Pressed, released, enabled or disabled.
  virtual void onLookChanged() { changed(); }
  /// A scroll view above takes the touch from this widget once it is dragged.
  virtual ScrollView* getScrollView() const;

 private:
  void listen();
  void report(TouchPhase phase, const Touch& touch);
  void setPressed(bool pressed);
  void applyRules(Size parent);

  bool touchEnabled_ = false;
  bool enabled_ = true;
  bool swallows_ = true;
  bool pressed_ = false;
  std::optional<Rect> hole_;
  TouchFunction touched_;
  Weak<ScrollView> scroller_;

  LayoutRules rules_;
  int oriTag_ = -1;
  std::string layoutName_;
  std::string callbackName_;
  std::vector<std::string> userData_;
};

}  // namespace engine
