#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The home view and the hall.
class HallCom : public Module {
 public:
  /// Builds the home view ahead of time.
  void preload() { NOT_BUILT(); }
  void openHomeView(bool /*withTransition*/ = false) { NOT_BUILT(); }
};
