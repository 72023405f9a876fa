#pragma once

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

/// Calls a function once after a delay, never in the first frame, and until then another one in every frame.
/// It belongs to no node, and goes on when nobody keeps it.
class Delayer {
 public:
  Delayer(double delay, engine::Callback func, engine::Handler<void(double)> updateFunc = {});
  /// Cancels it.
  void destroy() { timer_.stop(); }

 private:
  engine::Timer timer_;
};
