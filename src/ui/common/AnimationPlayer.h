#pragma once

#include <string>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class Skeleton;
}

/// The play rules that `Actor` and `Spine` share.
class AnimationPlayer {
 public:
  /// What plays; null plays nothing.
  void setSkeleton(engine::Skeleton* skeleton) { skeleton_ = skeleton; }

  /// Starts an animation at once, or plays it once and then the next one.
  void change(const std::string& name, bool loop, const std::string& next = {});
  void add(const std::string& name, bool loop);
  /// One after another. `onEnd` is called each time that the last one completes, at every round of a repeated
  /// one.
  void playSeq(const std::vector<std::string>& names, const engine::Callback& onEnd, bool loopLast);
  /// Nobody hears any more when an animation completes.
  void unregisterEvent();

  /// The animation that counts as the current one; those in a queue don't.
  const std::string& getState() const { return state_; }

 private:
  engine::Skeleton* skeleton_ = nullptr;
  std::string state_;
};
