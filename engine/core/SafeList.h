#pragma once

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <utility>
#include <vector>

namespace engine {

/// A list that the visited code may change: items added during a walk wait for the next one, removed items
/// are skipped. Items are copied for their visit, so they should be cheap to copy.
template <class T>
class SafeList {
 public:
  void add(T item) { slots_.push_back({std::move(item), false}); }

  template <class Predicate>
  void removeIf(Predicate matches) {
    for (auto& slot : slots_) {
      if (slot.removed || !matches(slot.item)) continue;
      slot.removed = unswept_ = true;
    }
    sweep();
  }

  void clear() {
    removeIf([](const T&) { return true; });
  }

  bool empty() const { return size() == 0; }

  std::size_t size() const {
    return static_cast<std::size_t>(
        std::count_if(slots_.begin(), slots_.end(), [](const Slot& slot) { return !slot.removed; }));
  }

  template <class Visit>
  void forEach(Visit visit) {
    const Walk walk(*this);
    const std::size_t count = slots_.size();
    for (std::size_t i = 0; i < count; ++i) {
      if (slots_[i].removed) continue;
      T item = slots_[i].item;
      visit(item);
    }
  }

 private:
  struct Slot {
    T item;
    bool removed;
  };

  /// Removed slots stay in place until the outermost walk has ended, however it ends.
  struct Walk {
    explicit Walk(SafeList& walked) : list(walked) { ++list.walks_; }
    ~Walk() {
      --list.walks_;
      list.sweep();
    }
    SafeList& list;
  };

  void sweep() {
    if (walks_ > 0 || !unswept_) return;
    unswept_ = false;
    // Removed items die last: what goes with them may use this list once more.
    const auto removed =
        std::stable_partition(slots_.begin(), slots_.end(), [](const Slot& slot) { return !slot.removed; });
    const std::vector<Slot> gone(std::make_move_iterator(removed), std::make_move_iterator(slots_.end()));
    slots_.erase(removed, slots_.end());
  }

  std::vector<Slot> slots_;
  int walks_ = 0;
  bool unswept_ = false;
};

}  // namespace engine
