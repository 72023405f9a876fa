#pragma once

#include <cstddef>
#include <optional>
#include <utility>
#include <vector>

/// Last in, first out.
template <class T>
class Stack {
 public:
  void push(T item) { items_.push_back(std::move(item)); }
  /// Nothing when it is empty.
  std::optional<T> pop() {
    if (items_.empty()) return {};
    std::optional<T> last(std::move(items_.back()));
    items_.pop_back();
    return last;
  }
  /// Null when it is empty.
  T* getTailNode() { return items_.empty() ? nullptr : &items_.back(); }
  std::size_t length() const { return items_.size(); }
  bool empty() const { return items_.empty(); }
  void clear() { items_.clear(); }

 private:
  std::vector<T> items_;
};
