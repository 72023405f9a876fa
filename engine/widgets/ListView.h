#pragma once

#include <vector>

#include "engine/widgets/ScrollView.h"

namespace engine {

/// A scroll view that lays its items out one after another. Across the list their own rules place them, such
/// as right="0"; without any they begin at its edge.
class ListView : public ScrollView {
 public:
  void setUp(Attributes& attributes) override;
  void addContent(std::shared_ptr<Widget> child) override { pushBackCustomItem(std::move(child)); }

  void pushBackCustomItem(std::shared_ptr<Widget> item);
  void insertCustomItem(std::shared_ptr<Widget> item, std::size_t index);
  void removeItem(std::size_t index);
  void removeAllItems();
  /// Null beyond the end.
  Widget* getItem(std::size_t index) const;
  const std::vector<std::shared_ptr<Widget>>& getItems() const { return items_; }
  /// The gap between two items.
  void setItemsMargin(float margin);
  float getItemsMargin() const { return margin_; }
  /// Of all visible items with their gaps.
  float getItemsLength() const;

  /// Places the items anew, after one has changed its size or visibility. Hidden items take no room.
  void refreshLayout() override;
  /// Shows the item at the beginning of the view, as far as the list is long enough.
  void scrollToItem(std::size_t index, double seconds = 0.3);
  /// Scrolls only as far as it takes to show all of the item, and half as much of what lies beside it.
  void bringIntoView(const Widget& item);

 private:
  /// The offset at which the item stands at the beginning of the view.
  Vec2 offsetOf(const Widget& item) const;

  std::vector<std::shared_ptr<Widget>> items_;
  float margin_ = 0;
};

}  // namespace engine
