#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The league's ghost tower.
class GhostDupCom : public Module {
 public:
  void openGhostDup() { NOT_BUILT(); }
};
