#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Top-up.
class RechargeCom : public Module {
 public:
  /// Asks the player to top up.
  void showRcgTips() { NOT_BUILT(); }
};
