#pragma once

#include "data/tables/TableBase.h"

/// What is worked out from the rows of tables: at the first use after they have been read, so that it always
/// fits them.
///
///     const Derived<std::vector<std::int64_t>> order([] { ... });
template <class T>
class Derived {
 public:
  explicit Derived(T (*make)()) : make_(make) {}
  Derived(const Derived&) = delete;
  Derived& operator=(const Derived&) = delete;

  const T& operator*() const {
    if (loads_ != TableBase::getLoads()) {
      value_ = make_();
      loads_ = TableBase::getLoads();
    }
    return value_;
  }
  const T* operator->() const { return &**this; }

 private:
  T (*make_)();
  mutable T value_{};
  mutable int loads_ = 0;
};
