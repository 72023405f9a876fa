#pragma once

#include <optional>
#include <vector>

#include "engine/core/Value.h"
#include "framework/RadioTab.h"

/// Tabs that need not lie together, known by their numbers from 1. A box that is taken out leaves its number
/// free.
class RadioGroup : public TabGroup {
 public:
  explicit RadioGroup(const std::vector<engine::CheckBox*>& boxes = {});

  void addRadioButton(engine::CheckBox& box, std::optional<std::size_t> number = {});
  /// A number, or the text that a box has as its extra value. When there is no such box none has the focus.
  void setSelectedNode(const engine::Value& key, bool fire = true);
  void eraseRadio(engine::CheckBox& box);
  void removeAllRadio();

 private:
  std::vector<engine::Weak<engine::CheckBox>> boxes_;
};
