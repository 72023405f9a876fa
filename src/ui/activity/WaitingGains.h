#pragma once

#include <vector>

#include "engine/Engine.h"
#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"
#include "util/Hold.h"

/// What the player gains while a show runs, such as a wheel that turns, is told at its end.
class WaitingGains : public engine::Object {
 public:
  /// The show runs until the hold ends: with its screen at the latest, whatever closes that.
  Hold wait() {
    ++shows_;
    return Hold{{this, [this] { end(); }}};
  }
  bool isWaiting() const { return shows_ > 0; }
  /// At once when no show runs.
  void tell(const engine::Callback& gain) {
    if (!isWaiting()) return gain();
    gains_.push_back(gain);
  }

 private:
  /// In the next frame: the screen may be leaving with its whole scene, which opens nothing any more.
  void end() {
    if (--shows_ > 0) return;
    for (const engine::Callback& gain : std::exchange(gains_, {})) engine::scheduler().after(0, gain);
  }

  int shows_ = 0;
  std::vector<engine::Callback> gains_;
};
