#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The tasks.
class TaskDB : public Module {
 public:
  /// Whether the main task has been handed in.
  bool isFinished(int /*task*/) const { NOT_BUILT({}); }
};
