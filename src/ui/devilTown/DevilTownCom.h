#pragma once

#include "Module.h"
#include "NotBuilt.h"
#include "engine/core/Value.h"

/// The devil town.
class DevilTownCom : public Module {
 public:
  void c2sGetDupData() { NOT_BUILT(); }
  void c2sChallenge(int /*stage*/, bool /*skips*/, const engine::Value::List& /*assists*/) { NOT_BUILT(); }

  void openDevilTownView() { NOT_BUILT(); }
  /// Shows what a fight has given on top, if anything waits to be seen. Nothing does yet.
  void openExtraAwardView() {}
};
