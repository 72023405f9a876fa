/*
 * Holds two helpers for lists: one runs steps in order, each started by the end of the one before,
 * and the other splits a total into packages.
 */
#include "util/common_util/Lists.h"

#include <algorithm>
#include <memory>

namespace common_util {
namespace {

/// Lives as long as somebody may still call `next`.
class Series : public engine::Object, public std::enable_shared_from_this<Series> {
 public:
  Series(std::vector<SeriesStep> steps, engine::Callback onStep)
      : steps_(std::move(steps)), onStep_(std::move(onStep)) {}

  void run() {
    // The callback holds the series itself, so a step that waits for a reply keeps it alive. Each
    // step should call it once, as every call counts the current step as done.
    if (position_ < steps_.size()) steps_[position_]({this, [self = shared_from_this()] { self->next(); }});
  }

 private:
  void next() {
    // Calls after the last step change nothing.
    if (position_ == steps_.size()) return;
    ++position_;
    onStep_();
    run();
  }

  std::vector<SeriesStep> steps_;
  engine::Callback onStep_;
  std::size_t position_ = 0;
};

}  // namespace

void series(std::vector<SeriesStep> steps, engine::Callback onStep) {
  std::make_shared<Series>(std::move(steps), std::move(onStep))->run();
}

std::vector<std::size_t> packageList(std::int64_t total, const std::vector<std::int64_t>& sizes,
                                     std::size_t maxCount) {
  std::vector<std::size_t> chosen;
  while (chosen.size() < maxCount) {
    const auto size = std::find_if(sizes.rbegin(), sizes.rend(), [total](std::int64_t candidate) {
      // Sizes of 0 or less are passed over, as they would never use up the total. With 10, 50 and
      // 100, a total of 130 takes 100 and then 10 three times: 2, 0, 0, 0.
      return candidate > 0 && candidate <= total;
    });
    if (size == sizes.rend()) break;
    chosen.push_back(static_cast<std::size_t>(sizes.rend() - size) - 1);
    total -= *size;
  }
  return chosen;
}

}  // namespace common_util
