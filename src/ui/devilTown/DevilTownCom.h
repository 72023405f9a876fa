#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The devil town.
class DevilTownCom : public Module {
 public:
  void c2sGetDupData() { NOT_BUILT(); }

  void openDevilTownView() { NOT_BUILT(); }
};
