#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Object.h"

namespace engine {
class Node;
}
class DhAddExpEffectCtrl;

/// The tasks of cultivation: a page of the task screen, with the way to the next rank below them.
class DHTaskHandler : public engine::Object {
 public:
  explicit DHTaskHandler(engine::Node& panel);
  void init();
  /// The rewards that have just been shown held experience: it flies to the bar.
  void showGain();

 private:
  void showRank();
  void showMarks(bool isFull);
  void writeExp(std::int64_t exp, std::int64_t limit);

  engine::Node& panel_;
  std::shared_ptr<DhAddExpEffectCtrl> gains_;
};
