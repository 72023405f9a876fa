#pragma once

#include <cstddef>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

/// What the client asks the server for after a login, in steps. They are a table in the .cpp file, to which
/// every feature adds the requests that fill its stores. Who plays on when the game's day changes has them
/// asked again, so that he sees what a new login would bring. A lost answer holds nobody up for ever. The
/// series goes no further once this object is gone.
class LoginSeries : public engine::Object {
 public:
  /// `stepDone` runs after every step but the last, during which the next scene takes over.
  explicit LoginSeries(engine::Callback stepDone) : stepDone_(std::move(stepDone)) {}
  void start() { run(0, 0); }

  static int getTotalStep();

  /// An event: the game's day has changed, and the server has begun the new one.
  static constexpr const char* kNewDay = "new_day";

 private:
  void run(std::size_t step, std::size_t call);
  void endStep(std::size_t step);
  void watchDay();
  void askAgain();

  engine::Callback stepDone_;
  bool isComplete_ = false;  // from then on it only asks again
  double day_ = 0;           // when it began
  engine::Timer watch_;
};
