/*
 * Shows one of two pictures for its state, which code can set and a finished tap turns over.
 */
#include "engine/widgets/CheckBox.h"

#include "engine/Engine.h"
#include "engine/widgets/Attributes.h"

namespace engine {

CheckBox::CheckBox() { setTouchEnabled(true); }

void CheckBox::setUp(Attributes& a) {
  ImageView::setUp(a);
  loadTextures(a.picture("src"), a.picture("selected"));
  setSelected(a.flag("on", selected_));
}

void CheckBox::loadTextures(const std::string& off, const std::string& on) {
  off_ = pictures().load(off);
  on_ = pictures().load(on);
  // Puts up the new picture for the state that the box already has.
  setSelected(selected_);
}

void CheckBox::setSelected(bool selected) {
  selected_ = selected;
  setPicture(selected ? on_ : off_);
}

void CheckBox::onTouch(TouchPhase phase, const Touch&) {
  if (phase != TouchPhase::Ended || !isPressed()) return;
  setSelected(!selected_);
  // The state has changed by now, so isSelected agrees with the argument.
  changedByTap_(*this, selected_);
}

}  // namespace engine
