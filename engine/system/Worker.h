#pragma once

#include <deque>
#include <functional>
#include <future>
#include <string>

#include "engine/core/Handler.h"

namespace engine {

/// Does beside the main thread what would take longer than a frame, one piece of work after another.
class Worker {
 public:
  /// Touches nothing of the engine but what says that it may. Answers what went wrong; empty when all is
  /// well.
  using Work = std::function<std::string()>;
  /// `done` hears on the main thread what the work answered or threw.
  void run(Work work, Handler<void(const std::string& problem)> done);
  /// Reports what has ended. Answers whether something is under way.
  bool poll();

 private:
  struct Job {
    Work work;
    Handler<void(const std::string&)> done;
    std::future<std::string> problem;
  };
  std::deque<Job> jobs_;
};

}  // namespace engine
