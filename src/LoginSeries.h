#pragma once

#include <cstddef>

#include "engine/core/Handler.h"

/// What the client asks the server for after a login, in steps. They are a table in the .cpp file, to which
/// every feature adds the requests that fill its stores. A lost answer holds nobody up for ever. The series
/// goes no further once this object is gone.
class LoginSeries : public engine::Object {
 public:
  /// `stepDone` runs after every step but the last, during which the next scene takes over.
  explicit LoginSeries(engine::Callback stepDone) : stepDone_(std::move(stepDone)) {}
  void start() { run(0, 0); }

  static int getTotalStep();

 private:
  void run(std::size_t step, std::size_t call);

  engine::Callback stepDone_;
};
