#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The league's ghost tower.
class GhostDupCom : public Module {
 public:
  void reqToGetGhostDupData() { NOT_BUILT(); }
  void openGhostDup() { NOT_BUILT(); }
};
