#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Leads the player through operations, one step after another.
class OperateExecutor : public Module {
 public:
  void c2sGetGuideData() { NOT_BUILT(); }

  bool hasCompleted(int /*guide*/) const { NOT_BUILT({}); }
  /// Looks for the current step's widget again at the next update.
  void requestUpdate() { NOT_BUILT(); }
};
