#pragma once

#include <functional>

#include "engine/Engine.h"
#include "engine/core/Random.h"

namespace server {

/// One of the list, each as likely as its weight says.
template <class List, class Weight>
const auto& drawFrom(const List& list, Weight weight) {
  double all = 0;
  for (const auto& each : list) all += static_cast<double>(std::invoke(weight, each));
  double place = engine::randomSource().real(0, all);
  for (const auto& each : list) {
    place -= static_cast<double>(std::invoke(weight, each));
    if (place < 0) return each;
  }
  return *std::begin(list);
}

}  // namespace server
