/*
 * Clocks, memory figures and the loop that the benchmarks share. measureFrames calls playFrame
 * again and again, and playFrame moves the client on by one frame and returns its wall time.
 */
#include "benchmark/Measure.h"

#include <GLES2/gl2.h>
#include <fmt/format.h>
#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <ctime>
#include <fstream>

#include "engine/Engine.h"
#include "engine/system/Http.h"
#include "engine/system/Network.h"
#include "engine/system/Worker.h"

double wallTime() { return engine::SystemClock().steady(); }

// The time of all threads of the process together, so it can exceed the wall time.
double processorTime() {
  timespec time{};
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

std::size_t allocatedBytes() {
  const struct mallinfo2 heap = mallinfo2();
  // Blocks in use within the heap plus those that malloc mapped on their own.
  return heap.uordblks + heap.hblkhd;
}

double residentMegabytes() {
  long total = 0;
  long resident = 0;
  // The second number is the resident size, counted in pages.
  std::ifstream("/proc/self/statm") >> total >> resident;
  return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / (1 << 20);
}

double playFrame(double dt) {
  const double start = wallTime();
  // Needs a SteppedClock as the device's clock: with another, the cast throws.
  dynamic_cast<engine::SteppedClock&>(engine::deviceClock()).advance(dt);
  engine::network().poll();
  engine::http().poll();
  engine::worker().poll();
  engine::Engine::get().frame(dt);
  // Waits until the drawing is done, so that its time counts in this frame.
  glFinish();
  return wallTime() - start;
}

void Work::add(double frame) {
  total += frame;
  longestFrame = std::max(longestFrame, frame);
}

void measureFrames(const std::string& name, const std::function<void()>& change) {
  constexpr int kWarmUp = 30;
  constexpr int kFrames = 300;
  double start = 0;
  double processor = 0;
  double longest = 0;
  for (int i = 0; i < kWarmUp + kFrames; ++i) {
    // The clocks start after 30 frames, which leaves out first-time work.
    if (i == kWarmUp) {
      start = wallTime();
      processor = processorTime();
    }
    change();
    const double frame = playFrame();
    if (i >= kWarmUp) longest = std::max(longest, frame);
  }
  // The averages include change(), the longest frame doesn't.
  fmt::print("{}: {:.3f} ms a frame, {:.1f} ms the longest, {:.3f} ms of processor time\n", name,
             (wallTime() - start) * 1000 / kFrames, longest * 1000,
             (processorTime() - processor) * 1000 / kFrames);
}
