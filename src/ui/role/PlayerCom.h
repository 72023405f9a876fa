#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The player controller.
class PlayerCom : public Module {
 public:
  /// The player chooses a gender, which creates the role.
  void openSelectSexual() { NOT_BUILT(); }
};
