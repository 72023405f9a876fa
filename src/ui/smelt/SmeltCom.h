#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// Smelting.
class SmeltCom : public Module {
 public:
  void openSmeltView() { NOT_BUILT(); }
};
