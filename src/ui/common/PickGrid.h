#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <set>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine

/// Something of a bag that can be chosen.
struct Pickable {
  std::int64_t id = 0;
  int group = 0;       // such as its quality or its stars, from 1; 0 for none
  bool isFree = true;  // what is locked or in use counts in its group, but can't be chosen
};

struct PickParams {
  /// What lies in the bag now.
  engine::Handler<std::vector<Pickable>()> things;
  /// Those that are ticked whenever the player begins.
  std::set<int> groups = {};
  /// He has chosen otherwise: the cells are to be drawn anew.
  engine::Callback onChange = {};
};

/// Lets the player choose many things of a bag, to take them apart or to lock them: by the box "cbSelected"
/// in the cell of each, and by boxes that tick whole groups. It belongs to the panel of these, whose children
/// "sel1", "sel2" and so on have a box "cb" and a count "tx"; `ui/common/pickGroup.xml` is one of them.
///
///     picks_ = &PickGrid::decorate(*panGroups_, {.things = {...}, .groups = {1, 2}, .onChange = {...}});
///
///     picks_->start();                    // a button begins
///     picks_->showBox(cell, thing);       // wherever a cell is filled
///     decompose(picks_->getChosen());     // another button ends it
///     picks_->stop();
class PickGrid : public engine::Object {
 public:
  static PickGrid& decorate(engine::Node& groups, const PickParams& params);
  PickGrid(engine::Node& groups, PickParams params);

  /// Begins anew, with the usual groups or with these things. With a limit no more can be chosen.
  void start(const std::optional<std::set<std::int64_t>>& chosen = {}, std::size_t limit = 0);
  /// Nothing is chosen any more, and the boxes go.
  void stop();
  bool isOn() const { return isOn_; }

  /// Shows the box of a thing while the player chooses.
  void showBox(engine::Widget& cell, const Pickable& thing);
  /// The bag has changed: counts anew how much each group has. What is chosen stays so.
  void showGroups();

  /// What is chosen and still there to be chosen, in the order of the bag.
  std::vector<std::int64_t> getChosen() const;
  bool isFull() const { return limit_ > 0 && chosen_.size() >= limit_; }

 private:
  void pickGroup(int group, bool isPicked);
  void pick(std::int64_t id, bool isPicked);

  engine::Node& panel_;
  PickParams params_;
  bool isOn_ = false;
  std::size_t limit_ = 0;
  std::set<int> groups_;
  std::set<std::int64_t> chosen_;
};
