#pragma once

#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class ListView;
class Widget;
}  // namespace engine

/// A list that is as long as what it holds, up to its size in the layout or another greatest one, and whose
/// items come and go a few a frame, so that no frame takes long.
class ListFilling : public engine::Object {
 public:
  using Fill = engine::Handler<void(engine::Widget& item, std::size_t index)>;

  /// That of the list, which gets one at first.
  static ListFilling& of(engine::ListView& list);
  explicit ListFilling(engine::Node& list);

  // --- its size ---
  void setMaxSize(engine::Size size) { maxSize_ = size; }
  engine::Size getMaxSize() const { return maxSize_; }
  /// Whether the list is also as wide (or, lying, as high) as its largest item.
  void setAdaptItem(bool adapts) { adaptsItem_ = adapts; }
  void handleResize();

  // --- items in batches ---
  void fill(std::size_t count, const Fill& fill, const std::shared_ptr<engine::Widget>& model,
            std::size_t perBatch);
  void empty(std::size_t perBatch, const engine::Callback& onDone);

 private:
  void fillItem(std::size_t index, const Fill& fill);
  void removeFrom(std::size_t index);
  /// The first batch comes in the next frame.
  void later(std::size_t batch, std::function<void()> action, double delay = 0);
  void stop();

  engine::ListView& list_;
  engine::Size maxSize_;
  bool adaptsItem_ = false;
  std::shared_ptr<engine::Widget> model_;
  std::vector<engine::Timer> batches_;
};

/// Makes the list as long as its items, up to its greatest size.
void handleResize(engine::ListView& list, std::optional<engine::Size> maxSize = {});
void appendItemAndResize(engine::ListView& list, const std::shared_ptr<engine::Widget>& item,
                         std::optional<engine::Size> maxSize = {});
void insertItemAndResize(engine::ListView& list, const std::shared_ptr<engine::Widget>& item,
                         std::size_t index, std::optional<engine::Size> maxSize = {});
void removeItemAndResize(engine::ListView& list, std::size_t index);
void removeChildAndResize(engine::ListView& list, engine::Widget& item);
void removeAllItemsAndResize(engine::ListView& list);
void removeAllItemsByFrame(engine::ListView& list, std::size_t perBatch = 3,
                           const engine::Callback& onDone = {});

/// Shows one item for each entry of the data, `fill(item, entry, index)`. Items that the list has are used
/// again; new ones are copies of the model, usually the list's first item. A new call ends the one before.
template <class T>
void updateItems(
    engine::ListView& list, std::vector<T> data,
    std::type_identity_t<engine::Handler<void(engine::Widget& item, const T& entry, std::size_t index)>> fill,
    const std::shared_ptr<engine::Widget>& model = nullptr, std::size_t perBatch = 5) {
  const auto entries = std::make_shared<const std::vector<T>>(std::move(data));
  const auto fillItem = [entries, fill](engine::Widget& item, std::size_t index) {
    fill(item, (*entries)[index], index);
  };
  ListFilling::of(list).fill(entries->size(), {&list, fillItem}, model, perBatch);
}
