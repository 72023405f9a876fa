/*
 * Keeps check boxes at numbered places and moves the focus among them by number or by extra value.
 * An added box learns of this group through its RadioTab, so a tap on it ends in the same
 * setPreButton that setSelectedNode calls. The places are weak, and one whose box is gone is
 * passed over like an empty one.
 */
#include "framework/RadioGroup.h"

#include <algorithm>

#include "engine/widgets/CheckBox.h"

using engine::CheckBox;

RadioGroup::RadioGroup(const std::vector<CheckBox*>& boxes) {
  for (CheckBox* box : boxes) addRadioButton(*box);
}

void RadioGroup::addRadioButton(CheckBox& box, std::optional<std::size_t> number) {
  RadioTab::of(box).setGroup(this);
  // Without a number the box goes behind the last place: with three places, 4 gives index 3. A 0
  // counts as 1.
  const std::size_t place = std::max<std::size_t>(number.value_or(boxes_.size() + 1), 1) - 1;
  if (place >= boxes_.size()) boxes_.resize(place + 1);
  boxes_[place] = &box;
}

void RadioGroup::setSelectedNode(const engine::Value& key, bool fire) {
  CheckBox* chosen = nullptr;
  for (std::size_t i = 0; i < boxes_.size(); ++i) {
    CheckBox* box = boxes_[i].get();
    if (!box) continue;
    const bool matches = key.isText() ? box->getExData() == key : key == engine::Value(i + 1);
    if (matches && !chosen) {
      chosen = box;
    } else {
      RadioTab::of(*box).__setFocus(false);
    }
  }
  // Comes before __setFocus(true), whose own setPreButton call then finds the box already set, so
  // onFocus runs at most once.
  setPreButton(chosen);
  if (!chosen) return;
  RadioTab::of(*chosen).__setFocus(true);
  if (fire) RadioTab::of(*chosen).tell(true);
}

void RadioGroup::eraseRadio(CheckBox& box) {
  if (getPreButton() == &box) setPreButton(nullptr);
  const auto place =
      std::find_if(boxes_.begin(), boxes_.end(), [&box](const auto& b) { return b.get() == &box; });
  if (place == boxes_.end()) return;
  RadioTab::of(box).setGroup(nullptr);
  *place = {};
}

void RadioGroup::removeAllRadio() {
  setPreButton(nullptr);
  boxes_.clear();
}
