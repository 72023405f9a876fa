#pragma once

#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"

namespace engine {
class CheckBox;
class Node;
}  // namespace engine

class Actor;

/// Boxes of which one has the focus.
class TabGroup : public engine::Object {
 public:
  /// Whether the focused box takes no taps, so that one always stays chosen.
  bool isAutoShield() const { return isAutoShield_; }
  void setAutoShield(bool shields) { isAutoShield_ = shields; }
  /// The box with the focus; null when there is none.
  engine::CheckBox* getPreButton() const { return focused_.get(); }
  /// Takes the focus from the box before.
  void setPreButton(engine::CheckBox* box);

 protected:
  /// The focus has moved to this box.
  virtual void onFocus(engine::CheckBox& /*box*/) {}

 private:
  bool isAutoShield_ = true;
  engine::Weak<engine::CheckBox> focused_;
};

/// What the client makes of a check box: it shows its state by its children, and can belong to a group. "txt"
/// and "img" (or "imgUnFocus") give way to "txtFocus" and "imgFocus" while it has the focus; "select" only
/// shows then.
class RadioTab : public engine::Object {
 public:
  using SelectFunction = engine::Handler<void(engine::CheckBox&, bool selected)>;

  /// That of the box, which gets one at first.
  static RadioTab& of(engine::CheckBox& box);
  explicit RadioTab(engine::Node& box);

  /// Called after a tap, before the focus moves, and when code selects the box.
  void onEvent(SelectFunction function) { selected_ = std::move(function); }
  bool hasEvent() const { return static_cast<bool>(selected_); }
  void tell(bool selected) { selected_(box_, selected); }

  void __setFocus(bool focused);
  void setGroup(TabGroup* group) { group_ = group; }
  TabGroup* getGroup() const { return group_.get(); }

  /// Undoes a tap whose finger has moved.
  void setMoveIntercepte(bool intercepts) { interceptsMoves_ = intercepts; }
  /// The box's own pictures only show without the focus.
  void setAutoHideBg(bool hides) { hidesGround_ = hides; }
  /// An effect that shows with the focus. It plays "2" and then "1" each time, the last one on and on.
  Actor& addSelectedAnim(const std::string& path, const std::string& animation, engine::Vec2 place = {});

 private:
  void onTap(bool selected);

  engine::CheckBox& box_;
  engine::Weak<TabGroup> group_;
  SelectFunction selected_;
  engine::Weak<Actor> effect_;
  bool hasMoved_ = false;
  bool interceptsMoves_ = false;
  bool hidesGround_ = false;
};
