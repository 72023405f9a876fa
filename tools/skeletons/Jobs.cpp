#include "Jobs.h"

#include <fmt/format.h>

#include <algorithm>
#include <atomic>
#include <thread>

bool runAll(const Jobs& jobs) {
  std::atomic<std::size_t> next = 0;
  std::atomic<bool> isOk = true;
  std::vector<std::jthread> workers(std::max(1U, std::thread::hardware_concurrency()));
  for (auto& worker : workers) {
    worker = std::jthread([&] {
      for (std::size_t i = next++; i < jobs.size(); i = next++) {
        try {
          jobs[i]();
        } catch (const std::exception& error) {
          fmt::print(stderr, "{}\n", error.what());
          isOk = false;
        }
      }
    });
  }
  workers.clear();
  return isOk;
}

// Letters in drawings come through fontconfig, which keeps some memory for good: no leak of ours.
extern "C" const char* __lsan_default_suppressions();  // NOLINT: the sanitizer asks for this name
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig\n"; }  // NOLINT
