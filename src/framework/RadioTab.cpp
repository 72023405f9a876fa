/*
 * Turns taps on a check box into a focus that its children, its effect and its group all show. A
 * tap runs onTap, which tells the listener and then calls __setFocus; that one updates the looks
 * and reports a gained focus to the group. The group in turn takes the focus from the box before,
 * so __setFocus and setPreButton call each other.
 */
#include "framework/RadioTab.h"

#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "framework/ChildLooks.h"
#include "ui/common/Actor.h"
#include "util/common_util/Sound.h"

using engine::CheckBox;

void TabGroup::setPreButton(CheckBox* box) {
  CheckBox* before = focused_.get();
  focused_ = box;
  // Ends the mutual calls: focused_ is already the new box, so when __setFocus(true) comes back
  // here with the same box nothing more happens.
  if (before == box) return;
  if (before) RadioTab::of(*before).__setFocus(false);
  if (box) onFocus(*box);
}

RadioTab& RadioTab::of(CheckBox& box) {
  auto* tab = box.getPart<RadioTab>();
  return tab ? *tab : box.attach<RadioTab>();
}

RadioTab::RadioTab(engine::Node& box) : box_(dynamic_cast<CheckBox&>(box)) {
  box_.setSelectFunction({this, [this](CheckBox&, bool selected) { onTap(selected); }});
  box_.setTouchFunction({this, [this](engine::Widget&, engine::TouchPhase phase) {
                           if (phase == engine::TouchPhase::Began) hasMoved_ = false;
                           if (phase == engine::TouchPhase::Moved) hasMoved_ = true;
                         }});
}

void RadioTab::onTap(bool selected) {
  if (hasMoved_ && interceptsMoves_) {
    // The box has already switched by the time this runs, so the opposite of the reported state is
    // the one it had before the tap.
    box_.setSelected(!selected);
    return;
  }
  common_util::playSoundByConfig("all>click");
  const engine::Weak<RadioTab> self = this;  // the function may fill the screen anew
  tell(selected);
  if (!self) return;
  __setFocus(selected);
  if (group_ && !group_->isAutoShield()) box_.setSelected(true);
}

void RadioTab::__setFocus(bool focused) {
  box_.setSelected(focused);
  if (hidesGround_ && focused) box_.setPicture({});
  if (effect_) {
    effect_->setVisible(focused);
    if (focused) effect_->playSeq({"2", "1"}, {}, true);
  }
  // The focused box stops taking touches and gets them back when it loses the focus, so a second
  // tap can't clear the choice.
  if (group_ && group_->isAutoShield()) box_.setTouchEnabled(!focused);
  if (group_ && focused) group_->setPreButton(&box_);
  if (engine::Node* mark = engine::findNode(box_, "select")) mark->setVisible(focused);
  switchChildren(box_, "txt", "txtFocus", focused);
  switchChildren(box_, engine::findNode(box_, "img") ? "img" : "imgUnFocus", "imgFocus", focused);
}

Actor& RadioTab::addSelectedAnim(const std::string& path, const std::string& animation, engine::Vec2 place) {
  const auto effect =
      std::make_shared<Actor>(path, Actor::Params{.ani = animation, .x = place.x, .y = place.y});
  // An effect added to a box that is already selected shows at once, without waiting for the next
  // change of focus.
  effect->setVisible(box_.isSelected());
  box_.addChild(effect);
  effect_ = effect.get();
  return *effect;
}
