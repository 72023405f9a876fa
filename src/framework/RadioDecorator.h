#pragma once

#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/core/Value.h"
#include "framework/RadioTab.h"

struct RadioParams {
  /// For the tabs that have none of their own.
  RadioTab::SelectFunction callback = {};
  bool bRecursion = false;  // tabs also lie inside of other children
};

/// Makes the check boxes in a panel or a list tabs, of which exactly one has the focus. Those that come later
/// count as soon as they are there. Tabs stand in the order of their inner data, then of their arrival. A
/// list scrolls until the one that gets the focus shows whole.
class RadioDecorator : public TabGroup {
 public:
  static RadioDecorator& decorate(engine::Node& container, const RadioParams& params = {});
  RadioDecorator(engine::Node& container, const RadioParams& params);

  std::vector<engine::CheckBox*> getRadioChildren() const;
  std::vector<engine::CheckBox*> getVisibleChildren() const;
  /// The key is a name, a tag, the number behind "cb" or "cb_" in a name, or the place in the order from 1.
  /// With `fire` the tab's function is called, after the focus has moved.
  void setRadioSelected(const engine::Value& key, bool fire = true);
  void setSelectedNode(engine::CheckBox& tab, bool fire = true);
  /// Enables or disables all tabs.
  void setEnabled(bool enabled);
  void addRadioButton(const std::shared_ptr<engine::CheckBox>& tab, std::optional<int> z = {});
  /// One tab for each row of data, `fill(tab, row, index)`, with copies of the model where there are too few.
  /// In a panel they share its width; a list holds any number. What stays keeps the focus.
  template <class Row>
  void updateRadioItems(
      const std::vector<Row>& rows,
      const std::type_identity_t<
          engine::Handler<void(engine::CheckBox& tab, const Row& row, std::size_t index)>>& fill,
      const engine::CheckBox& model) {
    const auto tabs = makeTabs(rows.size(), model);
    for (std::size_t i = 0; i < rows.size(); ++i) fill(*tabs[i], rows[i], i);
  }
  /// Takes out the tabs that lie directly in the container.
  void removeAllButtons();

 private:
  void onFocus(engine::CheckBox& tab) override;
  engine::CheckBox* findTab(const engine::Value& key) const;
  void __decorateChild(engine::CheckBox& tab);
  std::vector<engine::CheckBox*> makeTabs(std::size_t count, const engine::CheckBox& model);
  void spread(const std::vector<engine::CheckBox*>& tabs);
  void remove(const std::vector<engine::CheckBox*>& tabs);

  engine::Node& container_;
  RadioParams params_;
};
