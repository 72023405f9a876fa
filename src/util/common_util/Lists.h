#pragma once

#include <cstdint>
#include <limits>
#include <vector>

#include "engine/core/Handler.h"

namespace common_util {

/// One step of a series. It calls `next`, at once or later, when its part is done.
using SeriesStep = engine::Handler<void(const engine::Callback& next)>;

/// Runs steps one after another, most of them requests that go on with their reply. `onStep` hears of every
/// step that is done. A step that never calls `next`, or whose object has died, ends the series.
void series(std::vector<SeriesStep> steps, engine::Callback onStep = {});

/// Fills a total with packages, the last size that fits first, and answers which sizes were taken, counting
/// from 0. What is left is smaller than every package, unless `maxCount` was reached.
std::vector<std::size_t> packageList(std::int64_t total, const std::vector<std::int64_t>& sizes,
                                     std::size_t maxCount = std::numeric_limits<std::size_t>::max());

}  // namespace common_util
