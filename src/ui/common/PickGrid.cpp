/*
 * Keeps which things are ticked in a grid, singly or by whole groups. start opens a round of
 * picking, showBox binds each cell's box, and getChosen gives the result; params_.things() is
 * asked anew each time, so the list may change in between. Ticks are kept by id and not in the
 * cells.
 */
#include "ui/common/PickGrid.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "ui/common/WidgetList.h"

using engine::CheckBox;
using engine::get;
using engine::Widget;

PickGrid& PickGrid::decorate(engine::Node& groups, const PickParams& params) {
  return groups.attach<PickGrid>(params);
}

PickGrid::PickGrid(engine::Node& groups, PickParams params) : panel_(groups), params_(std::move(params)) {
  int group = 0;
  for (Widget* line : engine::family<Widget>(panel_, "sel")) {
    auto& box = get<CheckBox>(*line, "cb");
    // Groups are numbered from 1 in the order of their lines; showGroups counts the same way, and
    // Pickable::group must match.
    const auto toggle = [this, &box, number = ++group] {
      pickGroup(number, box.isSelected());
      params_.onChange();
    };
    bindClickFunc(box, {this, toggle});
  }
}

void PickGrid::start(const std::optional<std::set<std::int64_t>>& chosen, std::size_t limit) {
  isOn_ = true;
  limit_ = limit;
  groups_.clear();
  chosen_ = chosen.value_or(std::set<std::int64_t>());
  // No set means the default groups; an empty set means nothing is chosen.
  if (!chosen) {
    for (const int group : params_.groups) pickGroup(group, true);
  }
  showGroups();
}

void PickGrid::stop() {
  isOn_ = false;
  chosen_.clear();
}

// Takes in all things of the group, even those that aren't free, and doesn't look at the limit.
// Unticking one thing later leaves its group ticked.
void PickGrid::pickGroup(int group, bool isPicked) {
  if (isPicked) groups_.insert(group);
  if (!isPicked) groups_.erase(group);
  for (const Pickable& thing : params_.things()) {
    if (thing.group == group) pick(thing.id, isPicked);
  }
}

void PickGrid::pick(std::int64_t id, bool isPicked) {
  if (isPicked) chosen_.insert(id);
  if (!isPicked) chosen_.erase(id);
}

void PickGrid::showBox(Widget& cell, const Pickable& thing) {
  auto& box = get<CheckBox>(cell, "cbSelected");
  const bool isChosen = chosen_.contains(thing.id);
  box.setVisible(isOn_ && thing.isFree);
  box.setSelected(isChosen);
  // When the limit is reached, chosen things can still be unticked, but no others ticked.
  box.setEnabled(isChosen || !isFull());
  // The id is copied, as the cell may outlast the thing it was filled from.
  const auto toggle = [this, &box, id = thing.id] {
    pick(id, box.isSelected());
    params_.onChange();
  };
  bindClickFunc(box, {this, toggle});
}

void PickGrid::showGroups() {
  const std::vector<Pickable> things = params_.things();
  int group = 0;
  for (Widget* line : engine::family<Widget>(panel_, "sel")) {
    ++group;
    get<CheckBox>(*line, "cb").setSelected(groups_.contains(group));
    get<engine::Text>(*line, "tx")
        .setString(engine::formatText("x%d", std::ranges::count(things, group, &Pickable::group)));
  }
}

std::vector<std::int64_t> PickGrid::getChosen() const {
  std::vector<std::int64_t> chosen;
  for (const Pickable& thing : params_.things()) {
    // Drops chosen things that aren't free or are no longer listed. The result follows the order
    // of things(), not that of the ids.
    if (thing.isFree && chosen_.contains(thing.id)) chosen.push_back(thing.id);
  }
  return chosen;
}
