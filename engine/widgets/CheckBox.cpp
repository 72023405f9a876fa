#include "engine/widgets/CheckBox.h"

#include "engine/Engine.h"

namespace engine {

CheckBox::CheckBox() { setTouchEnabled(true); }

void CheckBox::loadTextures(const std::string& off, const std::string& on) {
  off_ = pictures().load(off);
  on_ = pictures().load(on);
  setPicture(selected_ ? on_ : off_);
}

void CheckBox::setSelected(bool selected) {
  selected_ = selected;
  setPicture(selected ? on_ : off_);
}

void CheckBox::onTouch(TouchPhase phase, const Touch&) {
  if (phase != TouchPhase::Ended) return;
  setSelected(!selected_);
  changedByTap_(*this, selected_);
}

}  // namespace engine
