/*
 * Keeps a `ListFilling` attached to each list that needs one, with the greatest size, the model
 * for new items and the timers of pending batches. Filling and emptying share these timers, and
 * each stops what is pending before it plans its own batches, so the two never run against each
 * other. The free functions change the items first and then fit the list to them.
 */
#include "framework/ListFilling.h"

#include <algorithm>

#include "engine/widgets/ListView.h"
#include "framework/LayoutBinding.h"

using engine::ListView;
using engine::Size;
using engine::Widget;

ListFilling& ListFilling::of(ListView& list) {
  auto* filling = list.getPart<ListFilling>();
  return filling ? *filling : list.attach<ListFilling>();
}

// The size at this moment becomes the greatest one, so the part should be made before anything
// else shrinks the list. A node that is no list view makes the cast throw.
ListFilling::ListFilling(engine::Node& list)
    : list_(dynamic_cast<ListView&>(list)), maxSize_(list.getContentSize()) {}

void ListFilling::handleResize() {
  if (list_.getDirection() == engine::ScrollDirection::Both) return;
  list_.refreshLayout();
  const bool isLying = list_.getDirection() == engine::ScrollDirection::Horizontal;
  const float length = list_.getItemsLength();
  float widest = 0;
  for (const auto& item : list_.getItems()) {
    // Hidden items don't count towards the width.
    if (!item->isVisible()) continue;
    widest = std::max(widest, isLying ? item->getContentHeight() : item->getContentWidth());
  }
  // An upright list with a greatest size of 400 by 600 becomes 250 high for items 250 long, and
  // stays at 600 for items 900 long. The other side changes only with `adaptsItem_`.
  list_.setContentSize(isLying
                           ? Size{std::min(length, maxSize_.width), adaptsItem_ ? widest : maxSize_.height}
                           : Size{adaptsItem_ ? widest : maxSize_.width, std::min(length, maxSize_.height)});
}

void ListFilling::later(std::size_t batch, std::function<void()> action, double delay) {
  constexpr double kBetween = 0.033;
  // Batches are 0.033 seconds apart, so batch 3 is due after 0.099. The timers are kept for
  // `stop`.
  batches_.push_back(
      list_.doSthDelay({this, std::move(action)}, static_cast<double>(batch) * kBetween + delay));
}

void ListFilling::stop() {
  for (engine::Timer& batch : batches_) batch.stop();
  batches_.clear();
}

void ListFilling::fill(std::size_t count, const Fill& fill, const std::shared_ptr<Widget>& model,
                       std::size_t perBatch) {
  constexpr double kBeforeTrimming = 0.02;
  stop();
  if (model) model_ = model;
  // The first item serves as model only while none is known. The shared pointer keeps it alive
  // after it leaves the list, so an emptied list can be filled again.
  if (!model_ && !list_.getItems().empty()) model_ = list_.getItems().front();
  // `perBatch` must be at least 1, or the loop doesn't advance. Twelve items at five a batch give
  // 0 to 4, 5 to 9 and 10 to 11.
  for (std::size_t start = 0; start < count; start += perBatch) {
    later(start / perBatch, [this, start, end = std::min(start + perBatch, count), fill] {
      for (std::size_t i = start; i < end; ++i) fillItem(i, fill);
      list_.refreshLayout();  // filling may have changed their size
    });
  }
  // Surplus items go last: for twelve at five a batch this is batch 2 plus 0.02 seconds, just
  // after the final filling. With a count of 0 it is the only step and clears the list.
  later(
      count / perBatch, [this, count] { removeFrom(count); }, kBeforeTrimming);
}

void ListFilling::fillItem(std::size_t index, const Fill& fill) {
  if (!list_.getItem(index)) {
    if (!model_) return;
    // Appending puts the copy at `index`, because the batches run through the indices in rising
    // order.
    list_.pushBackCustomItem(cloneAndBind(*model_));
  }
  fill(*list_.getItem(index), index);
}

void ListFilling::removeFrom(std::size_t index) {
  while (list_.getItems().size() > index) list_.removeItem(list_.getItems().size() - 1);
}

void ListFilling::empty(std::size_t perBatch, const engine::Callback& onDone) {
  stop();
  const auto items = list_.getItems();
  // An empty list reports at once, within this call; otherwise the report comes from a later
  // batch.
  if (items.empty()) onDone();
  for (std::size_t start = 0; start < items.size(); start += perBatch) {
    const std::size_t end = std::min(start + perBatch, items.size());
    // Each batch shares ownership of its items and goes by them rather than by index, so changes
    // to the list in between don't shift what is removed.
    const std::vector<std::shared_ptr<Widget>> batch(items.begin() + static_cast<std::ptrdiff_t>(start),
                                                     items.begin() + static_cast<std::ptrdiff_t>(end));
    later(start / perBatch, [this, batch, onDone] {
      for (const auto& item : batch) item->removeSelf();
      list_.refreshLayout();
      // Items added in the meantime belong to no batch, and while they remain `onDone` is not
      // called.
      if (list_.getItems().empty()) onDone();
    });
  }
}

void handleResize(ListView& list, std::optional<Size> maxSize) {
  ListFilling& filling = ListFilling::of(list);
  // The new greatest size also holds for later calls that pass none.
  if (maxSize) filling.setMaxSize(*maxSize);
  filling.handleResize();
}

void appendItemAndResize(ListView& list, const std::shared_ptr<Widget>& item, std::optional<Size> maxSize) {
  insertItemAndResize(list, item, list.getItems().size(), maxSize);
}

void insertItemAndResize(ListView& list, const std::shared_ptr<Widget>& item, std::size_t index,
                         std::optional<Size> maxSize) {
  list.insertCustomItem(item, index);
  handleResize(list, maxSize);
}

void removeItemAndResize(ListView& list, std::size_t index) {
  list.removeItem(index);
  handleResize(list);
}

void removeChildAndResize(ListView& list, Widget& item) {
  item.removeSelf();
  list.refreshLayout();
  handleResize(list);
}

void removeAllItemsAndResize(ListView& list) {
  list.removeAllItems();
  handleResize(list);
}

void removeAllItemsByFrame(ListView& list, std::size_t perBatch, const engine::Callback& onDone) {
  ListFilling::of(list).empty(perBatch, onDone);
}
