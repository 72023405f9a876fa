/*
 * Runs queued jobs one at a time on another thread. poll drives it and must be called repeatedly:
 * it starts the front job and, once that has ended, reports it.
 */
#include "engine/system/Worker.h"

#include <chrono>

#include "engine/core/Guard.h"

namespace engine {
namespace {

std::string attempt(const Worker::Work& work) {
  try {
    return work();
  } catch (const std::exception& error) {
    return error.what();
  }
}

}  // namespace

void Worker::run(Work work, Handler<void(const std::string&)> done) {
  jobs_.push_back({std::move(work), std::move(done), {}});
}

bool Worker::poll() {
  if (jobs_.empty()) return false;
  Job& first = jobs_.front();
  if (!first.problem.valid()) first.problem = std::async(std::launch::async, attempt, first.work);
  if (first.problem.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return true;
  // Leaves the queue before `done` runs, as that may add jobs.
  Job ended = std::move(first);
  jobs_.pop_front();
  guarded([&] { ended.done(ended.problem.get()); });
  return true;
}

}  // namespace engine
