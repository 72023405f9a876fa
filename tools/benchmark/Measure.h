#pragma once

#include <cstddef>
#include <functional>
#include <string>

#include "engine/core/Clock.h"

/// Seconds of real time.
double wallTime();
/// Seconds that this program's threads have worked.
double processorTime();
/// What the program has asked for and not given back.
std::size_t allocatedBytes();
/// By so much it may differ though nothing grows: caches fill late, buffers swing, the world goes on.
constexpr std::size_t kMostSwing = 512 << 10;
double residentMegabytes();

/// Runs on while a frame works, for some work ends after so many milliseconds. What players wait from frame
/// to frame is skipped.
class WorkClock : public engine::SteppedClock {
 public:
  double now() const override { return SteppedClock::now() + wallTime() - start_; }
  double steady() const override { return SteppedClock::steady() + wallTime() - start_; }

 private:
  double start_ = wallTime();
};

/// Plays one frame and waits until it is drawn. The engine's clock moves with it. Answers how long that took.
double playFrame(double dt = 1.0 / 60);

/// What it takes to get somewhere.
struct Work {
  double total = 0;
  double longestFrame = 0;
  void add(double frame);
};

/// Prints what a frame costs on average once the scene has settled, and the longest. `change` runs before
/// each.
void measureFrames(
    const std::string& name, const std::function<void()>& change = [] {});
