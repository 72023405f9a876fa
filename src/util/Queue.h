#pragma once

#include <algorithm>
#include <cstddef>
#include <deque>
#include <optional>
#include <utility>

/// First in, first out: work that waits for its turn.
template <class T>
class Queue {
 public:
  void push(T item) { items_.push_back(std::move(item)); }
  /// Nothing when it is empty.
  std::optional<T> pop() {
    if (items_.empty()) return {};
    std::optional<T> first(std::move(items_.front()));
    items_.pop_front();
    return first;
  }
  /// Null when it is empty.
  T* front() { return items_.empty() ? nullptr : &items_.front(); }
  T* tail() { return items_.empty() ? nullptr : &items_.back(); }
  /// The first item that matches, which with `toFront` comes next. Null when none does.
  template <class Predicate>
  T* find(Predicate matches, bool toFront = false) {
    const auto found = std::find_if(items_.begin(), items_.end(), matches);
    if (found == items_.end()) return nullptr;
    if (!toFront) return &*found;
    std::rotate(items_.begin(), found, found + 1);
    return front();
  }
  /// Drops all but the newest item.
  void popLengthSubOne() {
    if (length() > 1) items_.erase(items_.begin(), items_.end() - 1);
  }
  std::size_t length() const { return items_.size(); }
  bool empty() const { return items_.empty(); }
  void clear() { items_.clear(); }

 private:
  std::deque<T> items_;
};
